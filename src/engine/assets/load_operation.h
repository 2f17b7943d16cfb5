#pragma once

#include "engine/loop/task.h"

#include <any>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <vector>

namespace Lib::Engine
{

enum class LoadStatus
{
    None, // still going on
    Succeeded,
    Failed
};

struct DownloadStatus
{
    std::int64_t TotalBytes = 0;
    std::int64_t DownloadedBytes = 0;
    bool IsDone = false;

    // 0 to 1
    float Fraction() const;

    // done when both are
    DownloadStatus& operator+=(const DownloadStatus& other);

    bool operator==(const DownloadStatus&) const = default;
};

// What all copies of a PendingLoad share. Whoever offers a new kind of load derives from it and hands it
// out by StartLoad; everybody else uses PendingLoad.
class LoadOperation : public std::enable_shared_from_this<LoadOperation>
{
public:
    using Listener = std::function<void(const std::shared_ptr<LoadOperation>&)>;

    LoadOperation();
    LoadOperation(const LoadOperation&) = delete;
    LoadOperation& operator=(const LoadOperation&) = delete;
    virtual ~LoadOperation() = default;

    bool IsHeld() const { return _holds > 0; }
    bool IsDone() const { return _status != LoadStatus::None; }
    LoadStatus Status() const { return _status; }

    // Objects are kept as Ref<Object> or std::vector<Object*>, everything else as it is.
    const std::any& Result() const { return _result; }
    const std::exception_ptr& Failure() const { return _error; }

    // Of a load that goes on: what is done of it, 0 to 1.
    virtual float Progress() const { return 0; }
    virtual DownloadStatus Download() const { return {.IsDone = IsDone()}; }

    void Acquire();
    void Release();

    void OnCompleted(Listener listener);
    void OnDestroyed(Listener listener) { _onDestroyed.push_back(std::move(listener)); }

    Task<> GetTask();
    void WaitForCompletion();

protected:
    // Once. A later call is logged and ignored.
    void Finish(LoadStatus status, std::any result, std::exception_ptr error = nullptr);
    void Succeed(std::any result) { Finish(LoadStatus::Succeeded, std::move(result)); }
    void Fail(std::exception_ptr error) { Finish(LoadStatus::Failed, {}, std::move(error)); }

    // Calls a function of this load when another one is done, unless this one was released meanwhile.
    template <class T>
    void CallAfter(LoadOperation& other, void (T::*next)())
    {
        other.OnCompleted([load = weak_from_this(), next](auto&) {
            if (auto self = std::static_pointer_cast<T>(load.lock()); self && self->IsHeld())
                (self.get()->*next)();
        });
    }

    // For a load that keeps nothing loaded: once it is done, it may be forgotten without a release.
    void LeaveToHandles();

    // A caller waits: do now what can be done without another frame. Called until the load is done.
    virtual void Hurry() {}

    // The last hold is gone: let go of what the load has brought, or stop it.
    virtual void Destroy() {}

private:
    friend void TellOfFinishedLoads();
    friend void DropLoads();

    void TellSoon();
    void Tell();
    void End();

    int _holds = 0;
    LoadStatus _status = LoadStatus::None;
    std::any _result;
    std::exception_ptr _error;
    std::vector<Listener> _onCompleted;
    std::vector<Listener> _onDestroyed;
    bool _isToTell = false;
    const std::uint64_t _round; // of telling, in or after which it began
    std::unique_ptr<TaskSource<>> _task;
};

// A new load, held once.
template <class Operation, class... Args>
std::shared_ptr<Operation> StartLoad(Args&&... args)
{
    auto operation = std::make_shared<Operation>(std::forward<Args>(args)...);
    operation->Acquire();
    operation->Start();
    return operation;
}

// Calls the listeners of all loads that have finished, in that order, also of those that finish meanwhile. Loads that
// listeners start have their turn the next time: one that fails and is tried again for ever must not stop the frame.
void TellOfFinishedLoads();

// Makes all handles invalid and forgets the loads, without a word to anybody.
void DropLoads();

// A caller blocks until some load is done: providers then do their work at once.
bool IsCallerWaiting();

}
