#pragma once

#include "battle/foundation/model/i_player_notification_sender.h"
#include "battle/match/loot/loot_registry.h"
#include "config/forward.h"

namespace Lib::Engine::ECS
{
class World;
}

namespace Mechanic::Battle::Impl::Shared
{

// needs those that run effects
void AddSummonSystems(ECS::World& world, Component::IdentityFabric& identities);

// They read the markers of the loaded scenes, and need those above for their chests.
void AddStageSpawnSystems(ECS::World& world, Server::IPlayerNotificationSender& notifications,
                          Server::Loot::LootRegistry& loot, Component::IdentityFabric& identities,
                          const Configs::ScenarioConfig& scenario);

}
