#pragma once

#include "engine/loop/clock.h"
#include "engine/loop/task.h"

namespace Lib::Engine
{

// Waits for an operation of the engine, without taking notice of its outcome.
template <class Operation>
Task<> WaitUntilDone(Operation operation)
{
    co_await Until([&] { return operation.IsDone(); });
}

// Runs out also while game time stands still.
inline Task<> DelayUnscaledTime(float seconds)
{
    co_await Until([stopAt = Clock::UnscaledNow() + seconds] { return Clock::UnscaledNow() >= stopAt; });
}

}
