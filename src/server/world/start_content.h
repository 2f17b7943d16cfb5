#pragma once

#include "battle/foundation/battle_types.h"
#include "battle/match/ground/spawn_point_provider.h"
#include "config/forward.h"

#include <vector>

namespace App::Client::Shared::ABTesting
{
class IABTestingFlagsProvider;
}

namespace Lib::Engine::ECS
{
class EntityManager;
}

namespace Mechanic::Battle::Impl::Shared::Component
{
class IdentityFabric;
}

namespace Mechanic::Battle::Impl::Server::Loot
{
class LootRegistry;
}

// What stands and lies on the map's markers before the first tick.
namespace Mechanic::Battle::Impl::Server
{

// Monsters, chests and altars, but for those whose category declines under the match's flags. Returns the markers that
// got theirs. The tutorial has none: its script brings them.
std::vector<Shared::SpawnPoint<Shared::Configs::Actor::ActorConfig>>
EmitActors(ECS::EntityManager& entities, Shared::Component::IdentityFabric& identities,
           const Shared::Configs::ScenarioConfig& scenario,
           const App::Client::Shared::ABTesting::IABTestingFlagsProvider& flags);

void EmitStaticLoot(ECS::EntityManager& entities, Shared::Component::IdentityFabric& identities,
                    const Shared::Configs::ScenarioConfig& scenario, Loot::LootRegistry& registry);

}
