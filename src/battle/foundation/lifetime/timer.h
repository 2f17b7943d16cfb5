#pragma once

#include "battle/foundation/battle_types.h"

namespace Mechanic::Battle::Impl::Shared::Component::Timer
{

// A delay in seconds. Its entity also carries a tag that says what the delay is for.
struct Timer
{
    // whom it concerns
    Entity TimeWaiter;
    float CurrentTime;
    float Duration;

    Timer() = default;
    Timer(float duration, Entity timeWaiter) : TimeWaiter(timeWaiter), CurrentTime(0), Duration(duration) {}
};

// The timer has run out; its entity goes at the end of the tick that sees this.
struct TagTimerOver
{};

// Seconds simulated by the server since the start of the battle.
struct ServerTime
{
    float Time;

    void Serialize(INetworkStream& stream) { stream.Process(Time); }
};

}
