#pragma once

#include "battle/foundation/battle_types.h"
#include "config/forward.h"

// Monsters, chests and summoned actors.
namespace Mechanic::Battle::Impl::Shared::Component::Actor
{

struct ActorIdComponent
{
    ResourceId<Configs::Actor::ActorConfig> Value;

    void Serialize(INetworkStream& stream) { Value.Serialize(stream); }
};

struct TagActorVisibleOnMinimap
{
    void Serialize(INetworkStream&) {}
};

struct TagAlwaysVisibleOnBattleMap
{
    void Serialize(INetworkStream&) {}
};

struct TagAlwaysVisibleOnMinimap
{
    void Serialize(INetworkStream&) {}
};

struct MobOneSkillStrategyComponent
{};

struct MobCircleSkillStrategyComponent
{};

struct MobMeleeRangedStrategyComponent
{};

}

namespace Mechanic::Battle::Impl::Shared::Component::Spawn
{

struct InSpawnProcess
{
    void Serialize(INetworkStream&) {}
};

struct EndingSpawnProcess
{
    void Serialize(INetworkStream&) {}
};

struct SummonDuration
{};

struct SummonActorId
{};

struct KillsOwner
{};

struct ActorSpawnReferenceComponent
{};

struct ActorDeathReferenceComponent
{};

struct TagActorPreview
{};

struct TagSummonedActor
{};

}
