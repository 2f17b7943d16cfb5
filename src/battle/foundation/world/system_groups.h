/*
 * Fixes the orderings between groups that must hold, each in a static Declare that tells the
 * schedule the parent group and the neighbours. Within the simulation, collisions and motion come
 * before triggers, and triggers and visibility before effects. Aims and statuses are nested in the
 * effect group, at fixed sides of single systems there.
 */
#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/ecs/system_group.h"

// The groups that systems of several folders join. BattleRunOrder has the order inside them.
namespace Mechanic::Battle::Impl::Shared::System
{

// Only named in Before and After, so declarations suffice and this header needs none of their
// folders.
class CastingSystem;
class LifecycleSystem;
class MobSystemGroup;
class BotSystemGroup;
class SpatialBucketSystem;

class CollisionSystemGroup final : public ECS::SystemGroup
{
public:
    // Names no neighbour; its place after StatsSystemGroup comes from BattleRunOrder.
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::SimulationSystemGroup>(); }
};

class MotionSystemGroup final : public ECS::SystemGroup
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::SimulationSystemGroup>(); }
};

class StatsSystemGroup final : public ECS::SystemGroup
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::SimulationSystemGroup>(); }
};

// What follows from contacts and health: damage, healing, death.
class TriggerSystemGroup final : public ECS::SystemGroup
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::SimulationSystemGroup>().After<CollisionSystemGroup, MotionSystemGroup>();
    }
};

class EffectSystemGroup final : public ECS::SystemGroup
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::SimulationSystemGroup>().After<TriggerSystemGroup>();
    }
};

class AimSystemGroup final : public ECS::SystemGroup
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<EffectSystemGroup>().Before<CastingSystem>(); }
};

class StatusSystemGroup final : public ECS::SystemGroup
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<EffectSystemGroup>().After<LifecycleSystem>(); }
};

class VisibilitySystemGroup final : public ECS::SystemGroup
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        // Mobs, bots and effects thus act on what was seen in this tick, not the last.
        runs.In<ECS::SimulationSystemGroup>()
            .After<SpatialBucketSystem>()
            .Before<EffectSystemGroup, MobSystemGroup, BotSystemGroup>();
    }
};

}
