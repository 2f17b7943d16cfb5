#pragma once

#include "engine/base/engine_log.h"
#include "engine/loop/link.h"
#include "engine/loop/routine_parameters.h"
#include "engine/loop/waits.h"

#include <concepts>
#include <coroutine>
#include <exception>
#include <memory>
#include <type_traits>
#include <utility>

// A fiber is a routine that spans frames and ends with its host, normally a scene node:
//
//   Fiber Door::Open()
//   {
//       while (_angle < 90)
//       {
//           _angle += 90 * Clock::Delta();
//           co_await NextFrame();
//       }
//       co_await Creak();   // another fiber, run as a part of this one
//   }
//   _opening = StartFiber(*this, Open());
//
// - The first part runs inside StartFiber, the rest in the "fibers" step.
// - Stopping it destroys its locals, the latest first, and runs nothing else. One that stops itself ends at
//   its next wait.
// - An error that leaves it is logged with its host; one that leaves a nested fiber passes to the outer.

namespace Lib::Engine
{

class FiberPromise;
class FiberState;

// The routine itself, not yet begun. It begins when it is started or awaited.
class [[nodiscard]] Fiber
{
public:
    explicit Fiber(FiberPromise* promise) : _promise(promise) {}
    Fiber(Fiber&& other) noexcept : _promise(std::exchange(other._promise, nullptr)) {}
    Fiber& operator=(Fiber&& other) noexcept;
    ~Fiber();

    auto operator co_await() &&;

    // made by the call of a lambda with captures, which may be gone before the fiber is
    bool IsOfLambda() const;

private:
    friend class FiberCall;
    friend class FiberState;

    FiberPromise* _promise;
};

// The object that its fibers belong to.
class FiberHost
{
public:
    FiberHost() = default;
    FiberHost(const FiberHost&) = delete;
    FiberHost& operator=(const FiberHost&) = delete;
    virtual ~FiberHost() { StopFibers(); }

    // An inactive host starts no fiber. It turns inactive before its fibers are stopped, because the
    // destructor of a local may try to start another one.
    virtual bool CanRunFibers() const { return false; }

    // whom the log names with an error
    virtual const ILogContext* FiberContext() const { return nullptr; }

    void StopFibers();

private:
    friend class FiberState;

    Link _fibers;
};

// Lives as long as the process, for fibers that belong to no scene object.
FiberHost& ProcessHost();

// Stays set after the fiber's end; only its owner clears it. All calls are harmless then.
class FiberHandle
{
public:
    FiberHandle() = default;
    explicit FiberHandle(std::shared_ptr<FiberState> fiber) : _fiber(std::move(fiber)) {}

    void Stop() const;
    bool IsRunning() const;
    explicit operator bool() const { return _fiber != nullptr; }
    bool operator==(const FiberHandle&) const = default;

private:
    std::shared_ptr<FiberState> _fiber;
};

// On an inactive host nothing starts: a warning and an empty handle.
FiberHandle StartFiber(FiberHost& host, Fiber routine);

// Keeps the lambda, and so its captures, until the fiber ends. Starting the result of its call instead is
// an ArgumentError.
template <class Lambda>
    requires std::same_as<std::invoke_result_t<Lambda&>, Fiber>
FiberHandle StartFiber(FiberHost& host, Lambda lambda);

FiberHandle BeginFiber(FiberHost& host, Fiber routine);

// What outlives the frames of one fiber, and resumes them.
class FiberState final : public Waiter, public Link, public std::enable_shared_from_this<FiberState>
{
public:
    FiberState(FiberHost& host, Fiber routine);

    void Start();
    void Stop();
    bool HasEnded() const { return _hasEnded; }

    // calls another routine as a part of this fiber, and returns from it
    void Enter(std::coroutine_handle<> routine) { _innermost = routine; }

private:
    friend class FiberHost;

    void Advance() override;
    void Run();
    void End();

    Fiber _routine;
    FiberHost* _host;
    std::coroutine_handle<> _innermost;
    std::shared_ptr<FiberState> _self; // while it runs
    bool _isRunning = false;
    bool _hasEnded = false;
};

class FiberPromise
{
public:
    FiberPromise(std::coroutine_handle<> frame, bool isOfLambda) : Frame(frame), IsOfLambda(isOfLambda) {}

    Fiber get_return_object() { return Fiber(this); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { Failure = std::current_exception(); }

    auto final_suspend() noexcept
    {
        State->Enter(Caller);
        return std::suspend_always();
    }

    Waiter& GetWaiter() { return *State; }

    const std::coroutine_handle<> Frame;
    const bool IsOfLambda;
    FiberState* State = nullptr;
    std::coroutine_handle<> Caller;
    std::exception_ptr Failure;

protected:
    ~FiberPromise() = default;
};

// A lambda's class is complete only after its body, which is when this constructor gets compiled.
template <class... Parameters>
class FiberPromiseOf final : public FiberPromise
{
public:
    FiberPromiseOf()
        : FiberPromise(std::coroutine_handle<FiberPromiseOf>::from_promise(*this), IsCallOfLambda<Parameters...>)
    {}
};

// A fiber inside a fiber: it begins at once, and the caller goes on in the step in which it ends.
class FiberCall
{
public:
    explicit FiberCall(Fiber routine) : _routine(std::move(routine)) {}

    bool await_ready() const noexcept { return false; }

    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> caller)
    {
        auto& promise = *_routine._promise;
        promise.State = caller.promise().State;
        promise.Caller = caller;
        promise.State->Enter(promise.Frame);
    }

    void await_resume() const
    {
        if (_routine._promise->Failure)
            std::rethrow_exception(_routine._promise->Failure);
    }

private:
    Fiber _routine;
};

inline auto Fiber::operator co_await() && { return FiberCall(std::move(*this)); }

template <class Lambda>
Fiber KeepRoutine(Lambda lambda)
{
    co_await lambda();
}

}

template <class... Parameters>
struct std::coroutine_traits<Lib::Engine::Fiber, Parameters...>
{
    static_assert(Lib::Engine::AreSafeParameters<Parameters...>,
                  "A fiber outlives temporaries: take values, or T& to something that lives longer.");
    using promise_type = Lib::Engine::FiberPromiseOf<Parameters...>;
};

namespace Lib::Engine
{

template <class Lambda>
    requires std::same_as<std::invoke_result_t<Lambda&>, Fiber>
FiberHandle StartFiber(FiberHost& host, Lambda lambda)
{
    return BeginFiber(host, KeepRoutine(std::move(lambda)));
}

}
