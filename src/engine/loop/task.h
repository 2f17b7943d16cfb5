#pragma once

#include "engine/loop/link.h"
#include "engine/loop/routine_parameters.h"
#include "engine/loop/waits.h"

#include <coroutine>
#include <exception>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>
#include <vector>

// A task is work that outlives the object or the call that began it:
//
//   Task<Profile> Account::Load(std::string id)
//   {
//       auto answer = co_await _server.Ask(id);
//       co_return ReadProfile(answer);
//   }
//
// - It runs at once up to its first real wait, and runs on when nobody holds it any more.
// - Any number of routines may await it, before or after its end. All get the result, or the error.
// - An error that nobody has seen when the last holder lets go is logged.
// - Whoever completes a task never runs those who await it: they go on in the next "tasks" or "end of
//   frame" step.

namespace Lib::Engine
{

// What is known of a task apart from its routine, which may be gone.
class TaskState
{
public:
    TaskState() = default;
    TaskState(const TaskState&) = delete;
    ~TaskState();

    bool IsDone() const { return _isDone; }
    void Complete(std::exception_ptr error);
    void AddAwaiter(Link& awaiter) { awaiter.JoinEnd(_awaiters); }

    // whoever looks at the error has seen it
    void ThrowIfFailed();

private:
    Link _awaiters;
    std::exception_ptr _error;
    bool _isDone = false;
    bool _isSeen = false;
};

template <class T>
struct TaskResult : TaskState
{
    std::optional<T> Value;
};

template <>
struct TaskResult<void> : TaskState
{};

// All unfinished routines of tasks are linked, so that the program's end finds them.
class TaskRoutine : public Waiter, public Link
{
public:
    explicit TaskRoutine(std::coroutine_handle<> frame);

    Waiter& GetWaiter() { return *this; }
    void Drop() { _frame.destroy(); }

protected:
    ~TaskRoutine() = default;

private:
    void Advance() override;

    std::coroutine_handle<> _frame;
};

// Waits for the end of a task and takes no notice of its outcome. A fiber asks once per frame, so that
// stopping it leaves nothing behind; another task is woken.
class [[nodiscard]] TaskEnd : public Wait, public Link
{
public:
    explicit TaskEnd(std::shared_ptr<TaskState> state) : Wait(Kind::Condition, 0, {}), _state(std::move(state)) {}

    template <class Promise>
    bool await_suspend(std::coroutine_handle<Promise> routine)
    {
        if constexpr (!std::is_base_of_v<TaskRoutine, Promise>)
            return Wait::await_suspend(routine);
        if (_state->IsDone())
            return false;
        _routine = routine;
        _state->AddAwaiter(*this);
        return true;
    }

    void GoOn() { _routine.resume(); }

protected:
    std::shared_ptr<TaskState> _state;

private:
    bool IsMet() override { return _state->IsDone(); }

    std::coroutine_handle<> _routine;
};

template <class T = void>
class [[nodiscard("await the task or call Forget()")]] Task
{
public:
    explicit Task(std::shared_ptr<TaskResult<T>> state) : _state(std::move(state)) {}

    bool IsDone() const { return _state->IsDone(); }

    // for work that nobody waits for
    void Forget() const {}

    TaskEnd Ended() const { return TaskEnd(_state); }

    auto operator co_await() const& { return Result(_state); }
    auto operator co_await() && { return Result(std::move(_state)); }

private:
    struct Result : TaskEnd
    {
        using TaskEnd::TaskEnd;

        T await_resume()
        {
            _state->ThrowIfFailed();
            if constexpr (!std::is_void_v<T>)
            {
                // The last holder takes the value. One that can't be copied goes to the first who awaits it.
                auto& value = *static_cast<TaskResult<T>&>(*_state).Value;
                if constexpr (std::is_copy_constructible_v<T>)
                    if (_state.use_count() > 1)
                        return value;
                return std::move(value);
            }
        }
    };

    std::shared_ptr<TaskResult<T>> _state;
};

// Completes a task by hand. Only the first completion counts, later ones answer false. When the last copy
// of the source goes without one, the task is cancelled, so that nobody waits for ever.
template <class T = void>
class TaskSource
{
public:
    Task<T> GetTask() const { return Task<T>(_shared->State); }

    template <class... Value>
        requires(sizeof...(Value) == (std::is_void_v<T> ? 0 : 1))
    bool SetResult(Value&&... value) const
    {
        if (_shared->State->IsDone())
            return false;
        if constexpr (!std::is_void_v<T>)
            _shared->State->Value.emplace(std::forward<Value>(value)...);
        return _shared->Complete(nullptr);
    }

    bool SetError(std::exception_ptr error) const { return _shared->Complete(std::move(error)); }
    bool SetCancelled() const { return _shared->Complete(std::make_exception_ptr(CancelledError())); }

private:
    struct Shared
    {
        std::shared_ptr<TaskResult<T>> State = std::make_shared<TaskResult<T>>();

        ~Shared()
        {
            if (!State->IsDone())
                Complete(std::make_exception_ptr(CancelledError()));
        }

        bool Complete(std::exception_ptr error)
        {
            if (State->IsDone())
                return false;
            State->Complete(std::move(error));
            return true;
        }
    };

    std::shared_ptr<Shared> _shared = std::make_shared<Shared>();
};

template <class T>
class TaskPromiseBase : public TaskRoutine
{
public:
    using TaskRoutine::TaskRoutine;

    Task<T> get_return_object() { return Task<T>(State); }
    std::suspend_never initial_suspend() noexcept { return {}; }
    void unhandled_exception() { Failure = std::current_exception(); }

    // locals are gone by now, the frame and its parameters go right after
    std::suspend_never final_suspend() noexcept
    {
        State->Complete(std::move(Failure));
        return {};
    }

protected:
    ~TaskPromiseBase() = default;

    std::shared_ptr<TaskResult<T>> State = std::make_shared<TaskResult<T>>();
    std::exception_ptr Failure;
};

template <class T>
class TaskPromise final : public TaskPromiseBase<T>
{
public:
    TaskPromise() : TaskPromiseBase<T>(std::coroutine_handle<TaskPromise>::from_promise(*this)) {}

    template <class Value>
    void return_value(Value&& value)
    {
        this->State->Value.emplace(std::forward<Value>(value));
    }
};

template <>
class TaskPromise<void> final : public TaskPromiseBase<void>
{
public:
    TaskPromise() : TaskPromiseBase<void>(std::coroutine_handle<TaskPromise>::from_promise(*this)) {}

    void return_void() {}
};

}

template <class T, class... Parameters>
struct std::coroutine_traits<Lib::Engine::Task<T>, Parameters...>
{
    static_assert(Lib::Engine::AreSafeParameters<Parameters...>,
                  "A task outlives temporaries: take values, or T& to something that lives longer.");
    using promise_type = Lib::Engine::TaskPromise<T>;
};

namespace Lib::Engine
{

// Runs a lambda that is a task and keeps it, and so its captures, until it ends. A temporary lambda that is
// called directly dies at its first wait.
template <class Lambda>
auto RunTask(Lambda lambda) -> std::invoke_result_t<Lambda&>
{
    co_return co_await lambda();
}

// Waits for all; then passes on the first error, if there is one.
template <class T>
Task<> WhenAll(std::vector<Task<T>> tasks)
{
    for (auto& task : tasks)
        co_await task.Ended();
    for (auto& task : tasks)
        co_await task;
}

template <class... T>
Task<> WhenAll(Task<T>... tasks)
{
    (co_await tasks.Ended(), ...);
    (static_cast<void>(co_await tasks), ...);
}

// Goes on with those whose tasks have ended, until none is left.
void RunContinuations();

// Destroys all unfinished tasks, the newest first, without running them on.
void DropTasks();

}
