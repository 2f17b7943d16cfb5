#pragma once

#include "battle/foundation/model/battle_parameters.h"
#include "battle/foundation/model/battle_player_finish_data.h"
#include "battle/foundation/model/i_battle_statistics.h"
#include "battle/foundation/model/i_player_state_holder.h"
#include "battle/match/ground/baked_graph_provider.h"
#include "server/world/battle_world.h"
#include "tests/support/staged/match_world.h"
#include "tests/support/staged/novice.h"

#include <list>
#include <memory>
#include <optional>
#include <string>

namespace Mechanic::Battle::Impl::Server::Bots
{
class BotGoal;
}

namespace Mechanic::Battle::Staged
{

inline constexpr auto UsualMap = "BattleMap";

// The middle of a free square with that half side, near the map's own middle. It is drawn at random.
Vector2 FindClearing(const Lib::Engine::Pathfinding::BakedGraphProvider& graph, float halfSide);

// Opens the scene of that map in place of all others, which takes some frames. An unknown one is an ArgumentError.
void OpenMap(const std::string& name);

struct MatchSettings
{
    // none: "default", or "squad" for teams
    std::optional<std::string> Mode{};
    int SquadCapacity = 1;
    // bots take the other places
    int Humans = 1;
    // else they are steered as bots
    bool AreHumansNovices = false;
    // of all bots, as "Veteran"; in teams its form for teams
    std::string Preset = "Regular";
    bool RecordsMinds = false;

    struct Duellist
    {
        // empty for a novice
        std::string Preset;
        // counted round the classes
        int Class;
    };
    // If there are any, one for each human; no bots come then.
    std::vector<Duellist> Duel{};
};

// A whole match in the battle server's own world, to the last team. It stands in for the battle manager.
//
// Its chances come from the process's random numbers, and the game's time begins anew with it: the same seed gives the
// same match, whatever was played before.
class Match final : private IPlayerStateHolder
{
public:
    using Guid = Lib::Engine::Guid;

    struct Result
    {
        Impl::Shared::Component::Subject Fighter;
        std::int32_t Place;
    };

    // The graph is that of the open map. Both must outlive the match. The last argument may add systems.
    Match(const MatchSettings& settings, const Lib::Engine::Pathfinding::BakedGraphProvider& graph,
          Impl::Server::IBattleStatisticsEmitter& statistics, const std::function<void(ECS::World&)>& prepare = {});

    // a frame of one fixed step
    void Tick();

    // Leaves nothing but the fighters on the map.
    void ClearMap();
    // out of the astral world
    void PutFighter(Entity fighter, Vector2 place);

    // everybody has his place
    bool IsOver() const { return _results.size() == _entrants.size(); }
    // in the order in which they came
    const std::vector<Result>& Results() const { return _results; }

    // none for who is no bot
    const Impl::Server::Bots::BotGoal* GoalOf(Entity fighter);

    Impl::Server::BattleWorld& Battle() { return *_battle; }
    const Model::IBattleParams& Parameters() const { return *_parameters; }
    const Lib::Engine::Pathfinding::BakedGraphProvider& Graph() const { return _graph; }

private:
    using FinishData = Model::BattlePlayerFinishData;

    void DeployHumans();
    void SteerNewcomers();
    void GivePreset(Entity bot, const std::string& name);
    void Finish(const Guid& player, const FinishData& data);

    std::vector<Guid> NotFinishedPlayers() const override;
    std::int32_t ActivePlayersCount() const override { return std::int32_t(_entrants.size()) - _dyingCount; }
    bool IsDeveloper(const Guid&) const override { return false; }
    bool IsPlayerFinished(const Guid& playerId) const override { return _finishes.Contains(playerId); }
    const FinishData* GetPlayerFinishData(const Guid& playerId) const override { return _finishes.Find(playerId); }
    std::string GetPlayerFlags(const Guid&) const override { return {}; }

    void HandlePlayerDeployed(const Guid&, Vector2, bool) override {}
    void HandlePlayerDeath(const Guid& playerId, const FinishData& data, bool, const BattlePassEvents&) override;
    void HandlePlayerVictory(const Guid& playerId, const FinishData& data, bool, const BattlePassEvents&) override;
    void HandleBotRegistration(const Guid& botGuid,
                               const std::vector<Impl::Shared::Component::Inventory::Card>& botSkills,
                               std::int32_t teamId) override;
    void MarkPlayerAsDying(Impl::Shared::Component::Subject) override { ++_dyingCount; }

    const MatchSettings _settings;
    std::unique_ptr<Model::BattleParameters> _parameters;
    const Lib::Engine::Pathfinding::BakedGraphProvider& _graph;

    // humans and bots, also those who are still to come
    std::vector<Guid> _entrants;
    std::int32_t _dyingCount = 0;
    Lib::Engine::Map<Guid, FinishData> _finishes;
    std::vector<Result> _results;

    std::size_t _steeredCount = 0;
    std::list<std::pair<Guid, Novice>> _novices;

    std::optional<Impl::Server::BattleWorld> _battle;
};

}
