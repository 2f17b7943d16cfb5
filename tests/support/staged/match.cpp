#include "tests/support/staged/match.h"

#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/scene/scene_loading.h"
#include "server/world/battle_services.h"
#include "tests/support/staged/scripted_fighters_system.h"

#include <glm/geometric.hpp>

#include <algorithm>

namespace Mechanic::Battle::Staged
{

using namespace Impl::Server;

// how far from their start fighters look for a spot: less than they can walk in the astral world
static constexpr float SpotRadius = 130;

void OpenMap(const std::string& name)
{
    auto load = Lib::Engine::LoadScene("Scenes/" + name, Lib::Engine::SceneMode::Single);
    while (!load.IsDone())
        Lib::Engine::RunFrame(0);
    if (!Lib::Engine::IsSceneLoaded(name))
        throw Lib::Engine::ArgumentError(Lib::Engine::Format("There is no map {0}.", name), "name");
}

static std::string ModeOf(const MatchSettings& settings)
{
    return settings.Mode.value_or(settings.SquadCapacity > 1 ? "squad" : "default");
}

// Of some places around the start, the farthest from the spots of others.
static Vector2 FindSpot(const Surroundings& world, Vector2 start, const Lib::Engine::Map<std::int32_t, Vector2>& taken)
{
    constexpr int Tries = 12;

    Vector2 best = start;
    float mostRoom = -1;
    for (int i = 0; i < Tries; ++i)
    {
        auto spot = world.FreePlaceIn(start, SpotRadius);
        float room = SpotRadius;
        for (auto& [team, other] : taken)
            room = std::min(room, glm::distance(spot, other));
        if (room > mostRoom)
            std::tie(best, mostRoom) = std::pair(spot, room);
    }
    return best;
}

Match::Match(const MatchSettings& settings, const Lib::Engine::Pathfinding::BakedGraphProvider& graph,
             IBattleStatisticsEmitter& statistics, const std::function<void(ECS::World&)>& prepare)
    : _parameters(AssignBattle(ModeOf(settings), 0, settings.Humans, settings.SquadCapacity)),
      _graph(graph)
{
    for (auto& [id, human] : _parameters->Players)
        _entrants.push_back(id);

    auto addSystems = [&](BattleWorld& battle, std::vector<ECS::SystemType>& runOrder) {
        _scripts = &battle.World().AddSystem<ScriptedFightersSystem>(_graph, *battle.Services().Visibility);
        ScriptedFightersSystem::TakePlaceIn(runOrder);
        if (prepare)
            prepare(battle.World());
    };
    _battle.emplace(*_parameters, static_cast<IPlayerStateHolder&>(*this), nullptr,
                    BattleStaging{&_graph, &statistics, addSystems});
    DeployHumans();
    SteerNewcomers();
}

// Teams take turns at the offered positions.
void Match::DeployHumans()
{
    auto& offer = _battle->StartPositionProvider().StartPositions();
    for (auto& [id, human] : _parameters->Players)
        _battle->SpawnPlayerAtStartPosition(id, offer[std::size_t(human.TeamId) % offer.size()]);
}

void Match::Tick()
{
    Lib::Engine::RunFrame(Lib::Engine::Clock::FixedStep());
    SteerNewcomers();
}

void Match::SteerNewcomers()
{
    for (auto& players = _battle->Players(); _steeredCount < players.Count(); ++_steeredCount)
    {
        auto& [id, fighter] = players.EntryAt(_steeredCount);
        auto team = _battle->TeamIdProvider().GetTeamId(id);
        if (!_spots.Contains(team))
            _spots.Add(team, FindSpot(_scripts->Match(), _scripts->Match().PlaceOf(fighter.Entity), _spots));
        _scripts->Steer(fighter.Entity, _spots.At(team));
    }
}

std::vector<Match::Guid> Match::NotFinishedPlayers() const
{
    auto players = _entrants;
    std::erase_if(players, [&](auto& player) { return IsPlayerFinished(player); });
    return players;
}

void Match::Finish(const Guid& player, const FinishData& data)
{
    _finishes.Add(player, data);
    _results.push_back({_battle->GetPlayerSubject(player), data.Place});
}

void Match::HandlePlayerDeath(const Guid& playerId, const FinishData& data, bool, const BattlePassEvents&)
{
    Finish(playerId, data);
}

void Match::HandlePlayerVictory(const Guid& playerId, const FinishData& data, bool, const BattlePassEvents&)
{
    Finish(playerId, data);
}

void Match::HandleBotRegistration(const Guid& botGuid,
                                  const std::vector<Impl::Shared::Component::Inventory::Card>& botSkills,
                                  std::int32_t teamId)
{
    _entrants.push_back(botGuid);
    _parameters->Bots.Set(botGuid, {botSkills, teamId});
}

}
