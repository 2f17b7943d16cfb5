/*
 * Adds the systems that run monsters to a world: brain, aggression, three skill strategies,
 * repulsion and capture.
 */
#include "battle/match/monsters/add_mob_systems.h"

#include "battle/match/monsters/aggro_mobs_system.h"
#include "battle/match/monsters/mob_capture_system.h"
#include "battle/match/monsters/mob_repulsion_system.h"
#include "battle/match/monsters/mob_strategy_systems.h"
#include "battle/match/monsters/update_mob_brain.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared
{

void AddMobSystems(ECS::World& world, IVisibility& visibility, bool isInAttackPreparation)
{
    using namespace System;
    world.AddSystem<UpdateMobBrain>();
    // Declares itself to run before UpdateMobBrain, although it is added after it. It keeps the
    // reference to visibility, which has to live as long as the system.
    world.AddSystem<AggroMobsSystem>(visibility);
    world.AddSystem<MobOneSkillStrategySystem>(isInAttackPreparation);
    world.AddSystem<MobCircleSkillStrategySystem>(isInAttackPreparation);
    world.AddSystem<MobMeleeRangedStrategySystem>(isInAttackPreparation);
    world.AddSystem<MobRepulsionSystem>();
    world.AddSystem<MobCaptureSystem>();
}

}
