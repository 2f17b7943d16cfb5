/*
 * Fills a new battle world: first the entities that describe the battle as a whole, then the
 * actors and the loot that the scenario's markers place at the start. Both Emit functions read
 * their markers through a SpawnPointProvider, take only the points meant for the start, and create
 * entities with the identity fabric that the caller passes in.
 */
#include "server/world/start_content.h"

#include "battle/actors/actor_category_spawn_config.h"
#include "battle/actors/actor_config.h"
#include "battle/foundation/factory/create_actor.h"
#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "battle/foundation/world/world_extensions.h"
#include "battle/match/loot/loot_registry.h"
#include "config/ab/ab_testing_context.h"
#include "config/app_settings/app_settings.h"
#include "config/game_config/game_config_provider.h"
#include "config/loot/loot_config.h"
#include "config/scenarios/scenario_config.h"
#include "engine/base/random.h"

#include <limits>

namespace Mechanic::Battle::Impl::Server
{

using namespace Shared;
using Configs::LootConfig;
using Configs::Actor::ActorConfig;

void CreateFirstEntities(ECS::World& world, const Configs::ScenarioConfig& scenario,
                         const App::Client::Shared::ABTesting::FeaturesData& features)
{
    ECS::CreateEntityNull(world);
    ECS::CreateScenarioData(world, ResourceId<Configs::ScenarioConfig>::GetId(&scenario));
    ECS::CreateFeaturesData(world, features);
    auto& general = Configs::GameConfigProvider::Instance().GetGameConfig().GeneralConfig;
    // The last argument is a random number that is never negative, drawn anew for each world.
    CreateServerStaticData(world.EntityManager(), general.GetServerComponent(),
                           {Lib::Engine::Random::Int(0, std::numeric_limits<std::int32_t>::max())});
}

std::vector<SpawnPoint<ActorConfig>> EmitActors(ECS::EntityManager& entities,
                                                Shared::Component::IdentityFabric& identities,
                                                const Configs::ScenarioConfig& scenario,
                                                const App::Client::Shared::ABTesting::IABTestingFlagsProvider& flags)
{
    // With this setting on, no marker gets its actor, and the empty result tells the caller that
    // none was filled.
    if (App::Settings::AppSettings::IsDontSpawnAllMobsEnabled())
        return {};

    std::vector<SpawnPoint<ActorConfig>> filled;
    SpawnPointProvider<ActorConfig> markers(scenario);
    for (auto& point : markers.GetAllSpawnAtStartPoints())
    {
        // Only a category that exists can decline, so a point without one always gets its actor. A
        // declined point is left out of the result as well.
        if (auto* category = point.Config->CategorySpawnConfig.Config(); category && !category->ShouldSpawn(flags))
            continue;
        CreateActorAtPosition(entities, identities, point.Position2D(), point.Rotation2D, *point.Config);
        // The result holds copies of the points, for the provider ends with this function.
        filled.push_back(point);
    }
    return filled;
}

// Neither the setting that holds back actors nor the match's flags are asked here, so each start
// marker for loot is served. The registry creates the loot, and it takes the marker's Position
// where actors get Position2D.
void EmitStaticLoot(ECS::EntityManager& entities, Shared::Component::IdentityFabric& identities,
                    const Configs::ScenarioConfig& scenario, Loot::LootRegistry& registry)
{
    SpawnPointProvider<LootConfig> markers(scenario);
    for (auto& point : markers.GetAllSpawnAtStartPoints())
        registry.CreateStatic(entities, identities, ResourceId<LootConfig>::GetId(point.Config), 1, point.Position,
                              point.Rotation2D);
}

}
