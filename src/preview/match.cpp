/*
 * Plays a match of scripted fighters on the map that OpenMap has loaded. The constructor turns the
 * settings into battle parameters and builds the world from them. Start adds the scripts, starts
 * the world and then deploys the fighters squad by squad, each squad with a spot to walk to.
 * Towards the start position provider the match acts as the deployment world, answering for the
 * scenario, the death zone and the spawned players.
 */
#include "preview/match.h"

#include "battle/match/visibility/visibility_grid_generator.h"
#include "config/app_settings/app_settings.h"
#include "config/scenarios/game_mode_config.h"
#include "config/scenarios/scenario_config.h"
#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/loop/frame_loop.h"
#include "engine/scene/scene_loading.h"
#include "preview/scripted_fighters_system.h"
#include "server/world/debug_display_system.h"
#include "server/world/deployment/start_position_provider.h"
#include "server/world/deployment/start_positions_local_storage.h"

#include <glm/geometric.hpp>

#include <algorithm>

namespace Mechanic::Battle::Preview
{

using namespace Impl::Server;
using Impl::Shared::Component::DeathZone::DeathZone;

// how far from their start fighters look for a spot: less than they can walk in the astral world
static constexpr float SpotRadius = 130;

void OpenMap(const std::string& name)
{
    auto load = Lib::Engine::LoadScene("Scenes/" + name, Lib::Engine::SceneMode::Single);
    // The load goes on while frames run, so this loop has to run them itself. Their length of zero
    // keeps time from moving on.
    while (!load.IsDone())
        Lib::Engine::RunFrame(0);
    // A load can be done without the scene being there, so only this test tells whether the name
    // was right.
    if (!Lib::Engine::IsSceneLoaded(name))
        throw Lib::Engine::ArgumentError(Lib::Engine::Format("There is no map {0}.", name), "name");
}

static std::string ModeOf(const MatchSettings& settings)
{
    // A given mode wins even where it does not match the capacity: "default" with squads of three
    // stays "default".
    return settings.Mode.value_or(settings.SquadCapacity > 1 ? "squad" : "default");
}

// Of some places around the start, the farthest from the spots of others.
static Vector2 FindSpot(const Surroundings& world, Vector2 start, const std::vector<Vector2>& taken)
{
    constexpr int Tries = 12;

    Vector2 best = start;
    // Below any possible room, so the first try is taken even if it lies exactly on another spot.
    float mostRoom = -1;
    for (int i = 0; i < Tries; ++i)
    {
        auto spot = world.FreePlaceIn(start, SpotRadius);
        // Room is capped at the radius: with others at 90 and 200 it is 90, with all beyond 130 it
        // is 130. Of equally good spots the first one stays.
        float room = SpotRadius;
        for (auto other : taken)
            room = std::min(room, glm::distance(spot, other));
        if (room > mostRoom)
            std::tie(best, mostRoom) = std::pair(spot, room);
    }
    return best;
}

// The world is built from the parameters, so _parameters must stay declared before _world: members
// are initialised in the order of their declaration.
Match::Match(const MatchSettings& settings, const Lib::Engine::Pathfinding::BakedGraphProvider& graph,
             IBattleStatisticsEmitter& statistics)
    : _parameters(AssignBattle(ModeOf(settings), 0, settings.Humans, settings.SquadCapacity)),
      _graph(graph),
      _world(*_parameters, {_graph, &Visibility::BakedVisibility::VisibilityGridProvider::GetVisibilityGrid()},
             statistics)
{}

void Match::Start()
{
    auto& scripts = _world.World.AddSystem<ScriptedFightersSystem>(_graph, _world.Visibility());
    if (App::Settings::AppSettings::IsInEngineEditor() &&
        !_world.World.FindSystem<Impl::Shared::System::DebugDisplaySystem>())
        _world.World.AddSystem<Impl::Shared::System::DebugDisplaySystem>(_graph);
    _world.Start(ScriptedFightersSystem::RunOrder());

    StartPositionsLocalStorage markers(GetScenarioConfig().StartPositionTag);
    StartPositionProvider offer(*this, markers);
    int capacity = _parameters->GetSquadCapacity();
    int count = int(_parameters->Players.Count()) + _parameters->GetBotsAmount();

    // teams take turns at the offered positions, and each has one spot
    std::vector<Vector2> spots;
    for (int number = 0; number < count; ++number)
    {
        // With a capacity of 3 and 4 positions, fighters 0 to 2 start at position 0 and 3 to 5 at
        // position 1. Fighter 12 opens squad 4 and comes back to position 0. Both divisors must be
        // above zero.
        auto start = offer.StartPositions()[std::size_t(number / capacity) % offer.StartPositions().size()];
        if (number % capacity == 0)
            spots.push_back(FindSpot(scripts.Match(), offer.GetPositionById(start), spots));
        scripts.Steer(_world.Deploy(number, offer.GetRandomPositionInRadiusById(start)), spots.back());
    }
}

const DeathZone& Match::GetDeathZone() { return _world.Entities.GetSingleton<DeathZone>(); }

bool Match::IsPlayerSpawned(const Lib::Engine::Guid& player) { return _world.Participants.Players().Contains(player); }

}
