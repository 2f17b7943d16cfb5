#pragma once

#include "engine/loop/cancel_token.h"

#include <coroutine>
#include <cstddef>
#include <cstdint>
#include <exception>
#include <functional>
#include <type_traits>
#include <utility>

// What fibers and tasks can wait for:
//
//   co_await NextFrame();
//   co_await Seconds(0.5, token);
//   co_await Until([&] { return _door.IsOpen(); });
//
// All go on in the loop's fiber or task step, in the order in which the waits began.

namespace Lib::Engine
{

class WaitList;

// One wait of a routine. It lives in the routine's frame while that stands still.
class [[nodiscard]] Wait
{
public:
    enum class Kind
    {
        Frames,
        GameTime,
        RealTime,
        EndOfFrame,
        Condition
    };

    Wait(Kind kind, double amount, CancelToken token) : _kind(kind), _amount(amount), _token(std::move(token)) {}
    virtual ~Wait() = default;
    Wait(const Wait&) = delete;
    Wait& operator=(const Wait&) = delete;

    bool await_ready() const noexcept { return false; }

    template <class Promise>
    bool await_suspend(std::coroutine_handle<Promise> routine)
    {
        return routine.promise().GetWaiter().BeginWait(*this);
    }

    void await_resume() const { _token.ThrowIfCancelled(); }

protected:
    // asked when the time has come
    virtual bool IsMet() { return true; }

private:
    friend class Waiter;

    Kind _kind;
    double _amount;
    CancelToken _token;
};

// A fiber or a task as the wait lists see it. It has one wait at most.
class Waiter
{
public:
    Waiter(const Waiter&) = delete;
    Waiter& operator=(const Waiter&) = delete;

    // false: it is over already and the routine goes on
    bool BeginWait(Wait& wait);

protected:
    explicit Waiter(WaitList& steps) : _steps(steps) {}
    ~Waiter() { EndWait(); }

    bool IsWaiting() const { return _list != nullptr; }
    bool IsWaitCancelled() const { return _wait->_token.IsCancelled(); }
    bool IsWaitOver() const { return IsWaitCancelled() || _wait->IsMet(); }
    void EndWait();

    // The time of the wait has come: goes on if its condition is met too.
    virtual void Advance() = 0;

    // such a routine ends at its next wait, even if that is over already
    bool _isStopped = false;

private:
    friend class WaitList;

    WaitList& _steps;
    Wait* _wait = nullptr;
    WaitList* _list = nullptr;
    std::size_t _place = 0;
};

template <class Condition>
class [[nodiscard]] ConditionWait final : public Wait
{
public:
    ConditionWait(Condition condition, CancelToken token)
        : Wait(Kind::Condition, 0, std::move(token)),
          _condition(std::forward<Condition>(condition))
    {}

    void await_resume() const
    {
        if (_error)
            std::rethrow_exception(_error);
        Wait::await_resume();
    }

private:
    // its error belongs to the routine that waits
    bool IsMet() override
    {
        try
        {
            return std::invoke(_condition);
        }
        catch (...)
        {
            _error = std::current_exception();
            return true;
        }
    }

    Condition _condition;
    std::exception_ptr _error;
};

template <class Object>
struct SteppedCondition
{
    Object Stepped;
    bool operator()() { return !Stepped.Advance(); }
};

inline Wait NextFrame() { return {Wait::Kind::Frames, 1, {}}; }
inline Wait Frames(int count) { return {Wait::Kind::Frames, static_cast<double>(count), {}}; }

// Game time, which follows the time scale. 0 or less waits for the next frame.
inline Wait Seconds(double seconds, CancelToken token = {})
{
    return {Wait::Kind::GameTime, seconds, std::move(token)};
}

inline Wait RealSeconds(double seconds, CancelToken token = {})
{
    return {Wait::Kind::RealTime, seconds, std::move(token)};
}

// The last step of this frame; begun inside that step, the one of the next frame.
inline Wait EndOfFrame() { return {Wait::Kind::EndOfFrame, 0, {}}; }

// Asks the predicate at once, then once in each frame.
template <class Predicate>
auto Until(Predicate predicate, CancelToken token = {})
{
    return ConditionWait<Predicate>(std::move(predicate), std::move(token));
}

// Calls object.Advance() at once, then once in each frame, for as long as it answers true.
template <class Object>
auto Stepped(Object&& object)
{
    return ConditionWait<SteppedCondition<Object>>({std::forward<Object>(object)}, {});
}

}
