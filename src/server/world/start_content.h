#pragma once

#include "battle/foundation/battle_types.h"
#include "battle/match/ground/spawn_point_provider.h"
#include "config/forward.h"

#include <vector>

namespace App::Client::Shared::ABTesting
{
struct FeaturesData;
class IABTestingFlagsProvider;
}

namespace Lib::Engine::ECS
{
class EntityManager;
class World;
}

namespace Mechanic::Battle::Impl::Shared::Component
{
class IdentityFabric;
}

namespace Mechanic::Battle::Impl::Server::Loot
{
class LootRegistry;
}

// What a battle's world holds before its first tick.
namespace Mechanic::Battle::Impl::Server
{

// Before any system: the scenario, the features, and what clients learn of the battle as a whole.
void CreateFirstEntities(ECS::World& world, const Shared::Configs::ScenarioConfig& scenario,
                         const App::Client::Shared::ABTesting::FeaturesData& features);

// The markers' monsters, chests and altars, but for those whose category declines under the match's flags. Returns the
// markers that got theirs. The tutorial has none: its script brings them.
std::vector<Shared::SpawnPoint<Shared::Configs::Actor::ActorConfig>>
EmitActors(ECS::EntityManager& entities, Shared::Component::IdentityFabric& identities,
           const Shared::Configs::ScenarioConfig& scenario,
           const App::Client::Shared::ABTesting::IABTestingFlagsProvider& flags);

void EmitStaticLoot(ECS::EntityManager& entities, Shared::Component::IdentityFabric& identities,
                    const Shared::Configs::ScenarioConfig& scenario, Loot::LootRegistry& registry);

}
