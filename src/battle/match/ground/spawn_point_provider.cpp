#include "battle/match/ground/spawn_point_provider.h"

#include "battle/match/ground/spawn_point_behaviours.h"
#include "config/scenarios/scenario_config.h"
#include "engine_support/scene/scene_node_extension.h"

#include <glm/trigonometric.hpp>

namespace Mechanic::Battle::Impl::Shared
{

template <class TConfig>
SpawnPointProvider<TConfig>::SpawnPointProvider(const Configs::ScenarioConfig& scenario)
{
    for (auto* marker : Lib::Engine::FindAllComponents<ASpawnPointBehaviourBase<TConfig>>(false))
    {
        auto* config = marker->GetConfigByCategory(scenario.ScenarioCategory);
        if (!config)
            continue;
        auto& place = marker->GetTransform();
        (marker->SpawnBySystem ? _spawnBySystemPoints : _spawnAtStartPoints)
            .push_back({config, place.Position(), glm::radians(place.Euler().y), marker->UseSystemChanceCalculation(),
                        marker->GetCategory()});
    }
}

template class SpawnPointProvider<Configs::Actor::ActorConfig>;
template class SpawnPointProvider<Configs::Actor::ChestConfig>;
template class SpawnPointProvider<Configs::Actor::MonsterConfig>;
template class SpawnPointProvider<Configs::LootConfig>;

}
