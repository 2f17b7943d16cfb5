#include "tests/support/staged/match.h"

#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "bots/goals/bot_goal_systems.h"
#include "config/bots/bot_config.h"
#include "config/bots/bot_preferences.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/resources/resource_provider.h"
#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/base/random.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/scene/scene_loading.h"

#include <algorithm>

namespace Mechanic::Battle::Staged
{

using namespace Impl::Server;
using namespace Impl::Shared::Configs;

// of the humans: it brings the bots of middle strength
static constexpr float Rating = 500;

void OpenMap(const std::string& name)
{
    auto load = Lib::Engine::LoadScene("Scenes/" + name, Lib::Engine::SceneMode::Single);
    while (!load.IsDone())
        Lib::Engine::RunFrame(0);
    if (!Lib::Engine::IsSceneLoaded(name))
        throw Lib::Engine::ArgumentError(Lib::Engine::Format("There is no map {0}.", name), "name");
}

Vector2 FindClearing(const Lib::Engine::Pathfinding::BakedGraphProvider& graph, float halfSide)
{
    auto isClear = [&](Vector2 center) {
        for (float x = -halfSide; x <= halfSide; x += 0.5f)
            for (float y = -halfSide; y <= halfSide; y += 0.5f)
                if (!graph.IsTraversable(center + Vector2(x, y)))
                    return false;
        return true;
    };
    for (int i = 0; i < 10'000; ++i)
        if (auto center = Vector2(600, 600) + 80.0f * Lib::Engine::Random::InsideUnitCircle(); isClear(center))
            return center;
    throw Lib::Engine::Error("The map has no such clearing.");
}

static std::string ModeOf(const MatchSettings& settings)
{
    return settings.Mode.value_or(settings.SquadCapacity > 1 ? "squad" : "default");
}

// the kind of bot that has this preset
static const BotConfig& FindBotConfig(const std::string& preset)
{
    for (auto* config : Lib::Engine::Resources::ResourceProvider::Instance().Resources<BotConfig>())
        if (config->Preset && config->Preset->Name() == preset)
            return *config;
    throw Lib::Engine::ArgumentError(Lib::Engine::Format("No bot has the preset {0}.", preset), "preset");
}

// Teams think at full seconds of the clock and the parts between, so a match that begins at another time is another
// one.
static void RestartClock()
{
    auto& clock = Lib::Engine::CurrentFrameClock();
    Lib::Engine::FrameClock fresh;
    fresh.Frame = clock.Frame;
    fresh.FixedStep = clock.FixedStep;
    fresh.LargestFrameStep = clock.LargestFrameStep;
    clock = fresh;
}

Match::Match(const MatchSettings& settings, const Lib::Engine::Pathfinding::BakedGraphProvider& graph,
             IBattleStatisticsEmitter& statistics, const std::function<void(ECS::World&)>& prepare)
    : _settings(settings),
      _parameters(AssignBattle(ModeOf(settings), 0, settings.Humans, settings.SquadCapacity)),
      _graph(graph)
{
    RestartClock();

    using Api::Protocol::Message::HttpResponse::Models::InventoryPlayerClass;

    auto& classes = GameConfigProvider::Instance().GetGameConfig().Classes->Classes;
    for (auto& [id, human] : _parameters->Players)
    {
        human.Mmr = Rating;
        if (!settings.Duel.empty())
            human.Equipment.Class = InventoryPlayerClass::FromConfig(
                *classes[std::size_t(settings.Duel.at(_entrants.size()).Class) % classes.size()]);
        _entrants.push_back(id);
    }

    const BattleStaging staging{
        .Ground = &_graph,
        .Statistics = &statistics,
        .AddSystems =
            [&](BattleWorld& battle, auto&) {
                if (prepare)
                    prepare(battle.World());
            },
        .ArePlayersTaggedAsBots = !settings.AreHumansNovices && settings.Duel.empty(),
        .RecordsMinds = settings.RecordsMinds,
        .HasBots = settings.Duel.empty(),
    };
    _battle.emplace(*_parameters, static_cast<IPlayerStateHolder&>(*this), nullptr, staging);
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
    for (auto& [id, novice] : _novices)
        _battle->AcceptInput(id, novice.Play());
    Lib::Engine::RunFrame(Lib::Engine::Clock::FixedStep());
    SteerNewcomers();
}

void Match::SteerNewcomers()
{
    for (auto& players = _battle->Players(); _steeredCount < players.Count(); ++_steeredCount)
    {
        auto& [id, fighter] = players.EntryAt(_steeredCount);
        bool isBot = _battle->Entities().Has<Component::BotIdComponent>(fighter.Entity);
        if (isBot)
            GivePreset(fighter.Entity, _settings.Preset);
        else if (!_settings.Duel.empty() && !_settings.Duel[_steeredCount].Preset.empty())
            GivePreset(fighter.Entity, _settings.Duel[_steeredCount].Preset);
        else
            _novices.emplace_back(std::piecewise_construct, std::tuple(id), std::tie(*_battle, fighter.Entity));
    }
}

void Match::GivePreset(Entity bot, const std::string& name)
{
    auto& config = FindBotConfig(name);
    auto& preset = _settings.SquadCapacity > 1 ? *config.TeamPreset : *config.Preset;
    _battle->Entities().Add(bot, Component::BotIdComponent{ResourceId<BotConfig>::GetId(&config)});
    _battle->Entities().Add(
        bot, Component::BotPresetComponent{ResourceId<BotPreset>::GetId(&preset),
                                           ResourceId<BotPreferences>::GetId(preset.GetRandomBotPreferences())});
}

void Match::ClearMap()
{
    using namespace Impl::Shared::Component;
    ECS::Query others =
        _battle->Entities()
            .MakeQuery()
            .Any<Impl::Shared::Component::Actor::ActorIdComponent, Impl::Shared::Component::Loot::LootComponent>()
            .IncludeDisabled();
    _battle->Entities().DestroyEntities(others);
}

void Match::PutFighter(Entity fighter, Vector2 place)
{
    using namespace Impl::Shared::Component;
    auto& entities = _battle->Entities();
    entities.Remove<Stats::InAstralWorld>(fighter);
    entities.Add<Stats::InRealWorld>(fighter);
    entities.Get<Space::TransformComponent>(fighter).SetWorldPosition(entities, place);
}

const Bots::BotGoal* Match::GoalOf(Entity fighter)
{
    return _battle->World().FindSystem<Impl::Shared::System::BotGoalsSystem>()->GetBotGoal(fighter);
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
