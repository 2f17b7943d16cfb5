#include "battle/match/spawning/add_spawn_systems.h"

#include "battle/abilities/effects/effect_system.h"
#include "battle/match/spawning/stage_spawn_systems.h"
#include "battle/match/spawning/summon_systems.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared
{

using namespace System;

void AddSummonSystems(ECS::World& world, Component::IdentityFabric& identities)
{
    world.AddSystem<SummonActorSystem>(identities);
    world.AddSystem<SpawnProcessSystem>(identities, Lib::Engine::Deref(world.FindSystem<EffectSystem>()));
    world.AddSystem<DelayDeathSystem>();
}

void AddStageSpawnSystems(ECS::World& world, Server::IPlayerNotificationSender& notifications,
                          Server::Loot::LootRegistry& loot, Component::IdentityFabric& identities,
                          const Configs::ScenarioConfig& scenario)
{
    world.AddSystem<MonsterSpawnSystem>(notifications, identities, scenario);
    world.AddSystem<LootDropSpawnSystem>(notifications, loot, identities, scenario);
    world.AddSystem<ChestSpawnSystem>(notifications, identities, scenario);
}

}
