#pragma once

#include "battle/foundation/battle_types.h"
#include "config/forward.h"

#include <cstdint>

// The state of a fighter's life.
namespace Mechanic::Battle::Impl::Shared::Component::Stats
{

struct Health
{
    static constexpr std::int32_t HEALTH_MIN = 0;

    std::int32_t Value;

    // What the health would be. A negative loss never heals.
    std::int32_t Add(std::int32_t value, std::int32_t max) const;
    std::int32_t Sub(std::int32_t value) const;

    // Keeps the same share of a changed maximum. Where there was none, health becomes the new maximum.
    void ScaleWithHealthMax(std::int32_t previousHealthMax, std::int32_t newHealthMax);

    void Serialize(INetworkStream& stream) { stream.Process(Value); }
};

struct TagAlive
{
    // it will not get a TagDead
    bool SkipDeadTag;

    void Serialize(INetworkStream&) {}
};

struct TagDead
{
    // of the death, in ticks of universal time
    std::int64_t Value;

    void Serialize(INetworkStream&) {}
};

// dead for more than five seconds
struct TagLongDead
{};

// kills at once, whatever the health
struct TagInstantDeath
{};

struct TagKnockedDown
{
    // as its TagAlive had it
    bool SkipDeadTag;

    void Serialize(INetworkStream&) {}
};

struct KnockedDownEvent
{};

// Somebody is raising the knocked-down fighter.
struct RaiseCountdownTimer
{
    Entity Raiser;
    float CounterStartup;

    void Serialize(INetworkStream& stream) { stream.Process(CounterStartup); }
};

struct RaiseAttemptFinishedEvent
{
    bool Successful;
    Entity Raiser;
    float Duration;
};

// seconds until it gets TagInstantDeath
struct DelayDeathTimer
{
    float Duration;
};

struct InAstralWorld
{
    float AutoExitAstralWorldTimer;

    void Serialize(INetworkStream& stream) { stream.Process(AutoExitAstralWorldTimer); }
};

struct ExitingAstralWorld
{
    float CompleteExitInRealWorldTimer;

    void Serialize(INetworkStream& stream) { stream.Process(CompleteExitInRealWorldTimer); }
};

struct InRealWorld
{
    void Serialize(INetworkStream&) {}
};

// Who acted on this entity last, by what, and when in game time.
struct LastActingOnMe
{
    Entity Value;
    ResourceId<Configs::AbilityConfig> Ability;
    ResourceId<Configs::EffectConfig> Effect;
    float Time;
};

}
