#pragma once

#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/model/battle_parameters.h"
#include "battle/foundation/model/i_battle_params.h"
#include "battle/foundation/model/i_battle_statistics.h"
#include "battle/match/ground/baked_graph_provider.h"
#include "config/forward.h"
#include "engine/base/guid.h"
#include "engine/ecs/world.h"
#include "preview/match_world.h"
#include "server/world/deployment/i_deployment_world.h"

#include <memory>
#include <optional>
#include <string>

namespace Mechanic::Battle::Preview
{

inline constexpr auto UsualMap = "BattleMap";

// Opens the scene of that map in place of all others, which takes some frames. An unknown one is an ArgumentError.
void OpenMap(const std::string& name);

struct MatchSettings
{
    // none: "default", or "squad" for teams
    std::optional<std::string> Mode{};
    int SquadCapacity = 1;
    // bots take the other places
    int Humans = 1;
};

// A whole match of scripted fighters, from the start positions to the winner.
//
// Its chances come from the process's random numbers: the same seed gives the same match.
class Match final : private Impl::Server::IDeploymentWorld
{
public:
    // The graph is that of the open map. Both must outlive the match.
    Match(const MatchSettings& settings, const Lib::Engine::Pathfinding::BakedGraphProvider& graph,
          Impl::Server::IBattleStatisticsEmitter& statistics);

    // Until then its world takes more systems. From the next frame on it runs with the frame loop.
    void Start();

    // everybody has his place
    bool IsOver() const { return _world.Participants.HaveAllFinished(); }

    MatchWorld& World() { return _world; }
    const Model::IBattleParams& Parameters() const { return *_parameters; }
    const Lib::Engine::Pathfinding::BakedGraphProvider& Graph() const { return _graph; }

private:
    const Impl::Shared::Configs::ScenarioConfig& GetScenarioConfig() override { return _parameters->GetScenario(); }
    const Impl::Shared::Component::DeathZone::DeathZone& GetDeathZone() override;
    bool IsPlayerSpawned(const Lib::Engine::Guid& player) override;

    std::unique_ptr<Model::BattleParameters> _parameters;
    const Lib::Engine::Pathfinding::BakedGraphProvider& _graph;
    MatchWorld _world;
};

}
