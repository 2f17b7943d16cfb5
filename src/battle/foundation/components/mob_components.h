#pragma once

#include "battle/foundation/battle_types.h"

// What a monster is about to do, and how far it has been captured.
namespace Mechanic::Battle::Impl::Shared::Component::Mob
{

struct AttackRadius
{
    void Serialize(INetworkStream&) {}
};

struct Prey
{};

struct StateBrainSeekingOfAim
{};

struct StateBrainChasingOfAim
{};

struct StateBrainAttackOfAim
{};

struct StateBrainReturnToSpawner
{};

struct StateBrainWaitingForReturnCooldown
{};

struct TagMonster
{};

struct TagChest
{};

struct CaptureTargetComponent
{
    void Serialize(INetworkStream&) {}
};

struct CaptureProgressComponent
{
    void Serialize(INetworkStream&) {}
};

struct CaptureSourceComponent
{
    void Serialize(INetworkStream&) {}
};

struct TagCaptured
{
    void Serialize(INetworkStream&) {}
};

}
