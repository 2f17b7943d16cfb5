#pragma once

#include "engine/assets/load_operation.h"
#include "engine/assets/ref.h"
#include "engine/base/delegate.h"

#include <type_traits>

// Names a load that goes on in the background, and gives its result:
//
//   auto load = Catalogue::Load<ShrineConfig>("Shrines/Old");
//   co_await load;
//   if (auto* shrine = load.Result())
//       Build(*shrine);
//   load.Release();
//
// - It is a plain value: copies name the same load, and neither copying nor dropping one changes it.
// - Starting a load holds it once; Acquire and Release count. After the last release the handle is invalid,
//   reads as a load without result, and what was loaded may go.
// - Listeners never run inside the call that starts the load or adds them, but in the frame's "asset
//   operations" step, in the order in which loads finish.

namespace Lib::Engine
{

[[noreturn]] void ThrowInvalidLoad();
Task<> FinishedTask();

template <class T = Object>
class PendingLoad;

// How PendingLoad<T> gives its result: for a class of objects as T*, none once the object is gone.
template <class T>
struct LoadResult
{
    using Type = T*;

    static Type Read(const std::any& result)
    {
        auto* object = std::any_cast<Ref<Object>>(&result);
        return object ? dynamic_cast<T*>(object->Get()) : nullptr;
    }

    static std::any Keep(T* object) { return object ? std::any(Ref<Object>(object)) : std::any(); }
};

// Other values come as they are, an empty one without result.
template <class T>
struct LoadedValue
{
    using Type = T;

    static Type Read(const std::any& result)
    {
        auto* value = std::any_cast<T>(&result);
        return value ? *value : T();
    }

    static std::any Keep(T value) { return value; }
};

template <class T>
struct LoadResult<std::shared_ptr<T>> : LoadedValue<std::shared_ptr<T>>
{};

template <class T>
struct LoadResult<std::vector<T>> : LoadedValue<std::vector<T>>
{};

template <class T>
    requires(!std::is_const_v<T>)
struct LoadResult<std::vector<T*>>
{
    using Type = std::vector<T*>;

    static Type Read(const std::any& result)
    {
        Type typed;
        if (auto* objects = std::any_cast<std::vector<Object*>>(&result))
            for (auto* object : *objects)
                if (auto* asked = dynamic_cast<T*>(object))
                    typed.push_back(asked);
        return typed;
    }

    static std::any Keep(const Type& objects) { return std::vector<Object*>(objects.begin(), objects.end()); }
};

template <class T>
class PendingLoad
{
public:
    // no load, as after the last release
    PendingLoad() = default;

    explicit PendingLoad(std::shared_ptr<LoadOperation> operation) : _operation(std::move(operation)) {}

    template <class U>
        requires(std::is_same_v<T, Object> && !std::is_same_v<U, Object>)
    PendingLoad(const PendingLoad<U>& other) : _operation(other.Operation())
    {}

    // the same load, its result read in another way
    template <class U>
    PendingLoad<U> As() const
    {
        return PendingLoad<U>(_operation);
    }

    bool IsValid() const { return _operation && _operation->IsHeld(); }

    // also true for an invalid one, so nobody waits for it
    bool IsDone() const { return !IsValid() || _operation->IsDone(); }

    LoadStatus Status() const { return IsValid() ? _operation->Status() : LoadStatus::None; }
    bool HasSucceeded() const { return Status() == LoadStatus::Succeeded; }

    // 0 to 1
    float PercentComplete() const { return !IsValid() ? 0 : _operation->IsDone() ? 1 : _operation->Progress(); }
    DownloadStatus GetDownloadStatus() const { return IsValid() ? _operation->Download() : DownloadStatus(); }

    // none before the end and after a failure
    typename LoadResult<T>::Type Result() const
    {
        return LoadResult<T>::Read(IsValid() ? _operation->Result() : std::any());
    }

    // Why it failed; may be none even then.
    std::exception_ptr Error() const { return IsValid() ? _operation->Failure() : nullptr; }

    void OnCompleted(const Delegate<void(PendingLoad)>& listener) const
    {
        Valid().OnCompleted([listener](auto& operation) { listener(PendingLoad(operation)); });
    }

    // Inside the last release; status and result are still there.
    void OnDestroyed(const Delegate<void(PendingLoad)>& listener) const
    {
        Valid().OnDestroyed([listener](auto& operation) { listener(PendingLoad(operation)); });
    }

    // Ends with the load, without an error also when that fails: look at the status.
    Lib::Engine::Task<> GetTask() const { return IsValid() ? _operation->GetTask() : FinishedTask(); }
    auto operator co_await() const { return GetTask().operator co_await(); }

    // Blocks until the load is done, and tells its listeners inside the call. A load that needs further
    // frames, as a download followed by a task, is an InvalidOperationError.
    typename LoadResult<T>::Type WaitForCompletion() const
    {
        Valid().WaitForCompletion();
        return Result();
    }

    // On an invalid handle these are an InvalidOperationError.
    void Acquire() const { Valid().Acquire(); }
    void Release() const { Valid().Release(); }

    const std::shared_ptr<LoadOperation>& Operation() const { return _operation; }

    bool operator==(const PendingLoad&) const = default;

private:
    LoadOperation& Valid() const
    {
        if (!IsValid())
            ThrowInvalidLoad();
        return *_operation;
    }

    std::shared_ptr<LoadOperation> _operation;
};

}
