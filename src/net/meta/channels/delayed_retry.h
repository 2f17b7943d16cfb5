#pragma once

#include "engine/loop/delayed_call.h"

namespace Lib::Net::Channel
{

// Runs an action again after errors, in game time: after the first error since a success with one delay, after the
// others with another.
class DelayedRetry final : public Engine::Receiver
{
public:
    struct Settings
    {
        float FirstDelay = 0;
        float NextDelay = 0;

        float GetDelay(int tryCount) const { return tryCount == 0 ? FirstDelay : NextDelay; }
    };

    DelayedRetry(Engine::Delegate<void()> action, Settings settings) : _action(std::move(action)), _settings(settings)
    {}

    // does nothing while a retry waits
    void OnError()
    {
        if (std::exchange(_state, State::WaitingForRetry) == State::Idle)
            _wait.After(_settings.GetDelay(_tryCount), {this, &DelayedRetry::Retry});
    }

    void OnSuccess()
    {
        _tryCount = 0;
        Cancel();
    }

    void Cancel()
    {
        _state = State::Idle;
        _wait.Cancel();
    }

private:
    enum class State
    {
        Idle,
        WaitingForRetry,
    };

    void Retry()
    {
        ++_tryCount;
        _state = State::Idle;
        _action();
    }

    const Engine::Delegate<void()> _action;
    const Settings _settings;
    int _tryCount = 0;
    State _state = State::Idle;
    Engine::DelayedCall _wait;
};

}
