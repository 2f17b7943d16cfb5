#pragma once

#include "battle/foundation/battle_types.h"

// The state of a fighter's life.
namespace Mechanic::Battle::Impl::Shared::Component::Stats
{

struct Health
{
    void Serialize(INetworkStream&) {}
};

struct TagAlive
{
    void Serialize(INetworkStream&) {}
};

struct TagDead
{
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
    void Serialize(INetworkStream&) {}
};

struct KnockedDownEvent
{};

struct RaiseCountdownTimer
{
    void Serialize(INetworkStream&) {}
};

struct RaiseAttemptFinishedEvent
{};

struct DelayDeathTimer
{};

struct InAstralWorld
{
    void Serialize(INetworkStream&) {}
};

struct ExitingAstralWorld
{
    void Serialize(INetworkStream&) {}
};

struct InRealWorld
{
    void Serialize(INetworkStream&) {}
};

struct LastActingOnMe
{};

}
