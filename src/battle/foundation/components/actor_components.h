#pragma once

#include "battle/foundation/battle_types.h"
#include "battle/foundation/identity/subject.h"
#include "config/forward.h"

#include <cstdint>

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

// Which strategy a monster attacks by. Its cards stand in the monster's config.
struct MobOneSkillStrategyComponent
{
    ResourceId<Configs::Actor::MonsterConfig> _monsterConfig;
};

struct MobCircleSkillStrategyComponent
{
    ResourceId<Configs::Actor::MonsterConfig> _monsterConfig;
};

struct MobMeleeRangedStrategyComponent
{
    ResourceId<Configs::Actor::MonsterConfig> _monsterConfig;
};

}

namespace Mechanic::Battle::Impl::Shared::Component::Spawn
{

// The actor is appearing. Times are in seconds.
struct InSpawnProcess
{
    float SpawnTimer;
    float EndSpawnTimer;

    void Serialize(INetworkStream& stream) { stream.Process(SpawnTimer); }
};

struct EndingSpawnProcess
{
    float CompleteSpawnTimer;

    void Serialize(INetworkStream& stream) { stream.Process(CompleteSpawnTimer); }
};

struct SummonDuration
{
    float StartSpawnDuration;
    float EndSpawnDuration;
    float LiveDuration;

    float TotalDuration() const { return StartSpawnDuration + EndSpawnDuration + LiveDuration; }
};

// what a summon brings
struct SummonActorId
{
    ResourceId<Configs::Actor::ActorConfig> Value;
};

// who is credited with what this actor kills
struct KillsOwner
{
    Entity Owner;
};

// the effect or spawner that this actor comes from
struct ActorSpawnReferenceComponent
{
    Entity Value;
    std::uint32_t Identity;
};

// whose death an effect waits for
struct ActorDeathReferenceComponent
{
    Component::Subject Subject;
};

struct TagActorPreview
{};

struct TagSummonedActor
{};

}
