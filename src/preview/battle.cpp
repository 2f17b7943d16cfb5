#include "preview/battle.h"

#include "battle/foundation/components/life_components.h"
#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/world/world_extensions.h"
#include "config/game_config/game_config_provider.h"
#include "config/scenarios/scenario_config.h"
#include "engine/base/random.h"
#include "preview/battle_systems.h"

#include <limits>

namespace Mechanic::Battle::Preview
{

using namespace Impl::Shared;

Battle::Battle(const std::string& id, const Configs::ScenarioConfig& scenario,
               const App::Client::Shared::ABTesting::FeaturesData& features)
    : World("battle_" + id)
{
    ECS::CreateEntityNull(World);
    ECS::CreateScenarioData(World, ResourceId<Configs::ScenarioConfig>::GetId(&scenario));
    ECS::CreateFeaturesData(World, features);
    auto& general = Configs::GameConfigProvider::Instance().GetGameConfig().GeneralConfig;
    CreateServerStaticData(Entities, general.GetServerComponent(),
                           {Lib::Engine::Random::Int(0, std::numeric_limits<std::int32_t>::max())});
    AddBattleSystems(World, scenario, {*this, *this, *this, Identities, *this}, *this, _areas);
}

Battle::~Battle() { ECS::RemoveWorldFromPlayerLoop(World); }

void Battle::Start(std::vector<ECS::SystemType> runOrder)
{
    World.SetRunOrder(std::move(runOrder));
    ECS::SortAllSystemAndAddTime(World);
    ECS::AddWorldToPlayerLoop(World);
}

void Battle::Enter(const Guid& player, Subject fighter)
{
    Entities.Add<Component::Stats::InRealWorld>(fighter.Entity);
    _players.Add(player, fighter);
    _fighters.push_back(fighter.Entity);
}

Guid Battle::GetPlayerId(std::uint32_t identity) const
{
    for (auto& [id, player] : _players)
        if (player.Id == identity)
            return id;
    return {};
}

}
