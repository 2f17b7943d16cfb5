/*
 * Works through the plan of bots and spawns those that are due. On an update it may first wait for
 * a human, then takes the time since the battle was made and goes on by the rules for loners or
 * for teams. Both ways end in a spawn by the battle world, followed by InitializeBot, which adds
 * the bot's ids and inventory and reports it. A record leaves the plan only after its deployment
 * has answered true, so a failed try is repeated on a later update.
 */
#include "server/world/deployment/bot_deployment_system.h"

#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/factory/equip_fighter.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "config/bots/bot_config.h"
#include "config/bots/bot_generator_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/scenarios/scenario_config.h"
#include "core/math/math_extension.h"
#include "server/world/battle_world.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Space::TransformComponent;
using Lib::Engine::Random;
using Server::Component::BotGeneratorComponent;
using Server::Component::BotIdComponent;

// Needs at least one choice, since an empty list has no index to draw.
template <class T>
static const T& AnyOf(const std::vector<T>& choices)
{
    return choices[std::size_t(Random::Int(0, std::int32_t(choices.size())))];
}

BotDeploymentSystem::BotDeploymentSystem(Server::BattleWorld& battle,
                                         const Lib::Engine::Pathfinding::BakedGraphProvider& ground,
                                         std::vector<Record> plan, Server::IBattleStatisticsEmitter& statistics)
    : _battle(battle),
      _ground(ground),
      _statistics(statistics),
      _expectsHumans(battle.GetHumanCount() > 0 && !battle.ArePlayersTaggedAsBots()),
      _plan(std::move(plan))
{}

void BotDeploymentSystem::OnCreate()
{
    RequireSingleton<Component::DeathZone::DeathZone>();
    _humans = MakeQuery().All<Component::Snapshot::TagPlayer, TransformComponent>().None<BotIdComponent>();
}

void BotDeploymentSystem::OnUpdate()
{
    // The clock runs on during this wait. If bots are planned for 2 and 5 seconds and the first
    // human appears at 8, both are due at once.
    if (_expectsHumans && _battle.GetScenarioConfig().SpawnBotsAfterFirstHuman && _humans.Count() == 0)
        return;

    double time = Time().Elapsed - _battle.CreatedAt();
    if (_battle.TeamIdProvider().IsTeamMode())
        DeployTeams(time);
    else
        DeployLoners(time);
}

void BotDeploymentSystem::DeployLoners(double time)
{
    // The plan is sorted by time, so looking at the front is enough, and several bots can come in
    // one tick. The record is erased after the call because the call works on a reference into the
    // plan.
    while (!_plan.empty() && time > _plan.front().Time && TryDeployByStrategy(_plan.front()))
        _plan.erase(_plan.begin());
}

// Looks at the whole plan instead of stopping at the first bot that cannot come yet. A follower
// with a time of 2 may stand before his leader with a time of 10, and stopping at him would keep
// both out forever.
void BotDeploymentSystem::DeployTeams(double time)
{
    // who moves up into the place of one who has come waits for the next tick
    for (std::size_t i = 0; i < _plan.size(); ++i)
        if (TryDeployWithTeam(_plan[i], time))
            _plan.erase(_plan.begin() + std::ptrdiff_t(i));
}

bool BotDeploymentSystem::TryDeployByStrategy(const Record& bot)
{
    using enum Configs::DeploymentStrategy;
    // Without humans to expect, FindPlaceNearHuman would find nothing on any tick, and the bot
    // would block the queue; a random start point takes its place.
    switch (bot.Strategy == NearHumanPlayer && !_expectsHumans ? RandomSpawnPointWithoutHuman : bot.Strategy)
    {
    case RandomPosition:
        return TryDeployAtPosition(bot, FindPlaceInSafeCircle());
    case RandomSpawnPointWithoutHuman:
        return DeployAtStartPosition(bot, _battle.StartPositionCounter().GetRandomPointIdWithoutHuman());
    case NearHumanPlayer:
        return TryDeployAtPosition(bot, FindPlaceNearHuman());
    case RandomSpawnPointFromAvailableList:
        return DeployAtStartPosition(bot, DrawOfferedStartPosition());
    case RoundRobin:
        // Takes the first entry that the filter leaves for this bot, whose key is the id of the
        // start position.
        return DeployAtStartPosition(bot,
                                     _battle.StartPositionsFilter().GetFilteredPositions(bot.BotGuid).EntryAt(0).Key);
    }
    return false;
}

bool BotDeploymentSystem::TryDeployWithTeam(const Record& bot, double time)
{
    auto leader = _battle.TeamIdProvider().GetBotsTeamLeader(bot.TeamId);
    if (leader == bot.BotGuid)
        return time > bot.Time && DeployAtStartPosition(bot, DrawOfferedStartPosition());

    auto& counter = _battle.StartPositionCounter();
    // A follower cannot be placed until his leader has a start position on record.
    auto start = counter.TryGetDeployInfo(leader);
    if (!start)
        return false;

    // If the leader's start is at 20 and the follower's time is 4, he is due at 24. His selection
    // is registered once the time is past 21, and he comes once it is past 24. With a time below 3
    // he is registered as soon as the leader's start is known.
    float due = start->Time + bot.Time;
    if (time > due - TIMER_BEFORE_DEPLOY)
        counter.RegisterPositionSelection(bot.BotGuid, start->PointId);
    return time > due && DeployAtStartPosition(bot, start->PointId);
}

// He is in the real world at once, and counts for no start position.
bool BotDeploymentSystem::TryDeployAtPosition(const Record& bot, std::optional<Vector2> position)
{
    // No place was found in this tick, so the bot stays in the plan.
    if (!position)
        return false;
    InitializeBot(bot,
                  _battle.SpawnBotPlayerAtPosition(bot.BotGuid, *position, false, bot.BaseStats(), bot.TeamId, false));
    return true;
}

bool BotDeploymentSystem::DeployAtStartPosition(const Record& bot, std::int32_t startPositionId)
{
    InitializeBot(bot, _battle.SpawnBotPlayerAtStartPosition(bot.BotGuid, startPositionId, bot.BaseStats(), bot.TeamId,
                                                             bot.BotInHumanTeam));
    return true;
}

// Runs once per bot, right after its spawn, so the statistics count those that have come and not
// those planned. It relies on the generator pointer that planning has set.
void BotDeploymentSystem::InitializeBot(const Record& bot, Entity fighter)
{
    auto& entities = EntityManager();
    auto& generator = *bot.BotGeneratorConfig;
    entities.Set(fighter, BotIdComponent{generator.BotConfig.Id()});
    entities.Set(fighter, BotGeneratorComponent{ResourceId<Configs::BotGeneratorConfig>::GetId(&generator)});
    InitBotInventory(entities, fighter, bot.EquippedItems, bot.Class, bot.Skills,
                     generator.BotConfig->ColoredEquipmentChance);

    _statistics.BotGeneratedEvent(generator.GeneratorName, bot.FamePoints, _battle.Parameters().GetAverageMmr());
}

std::int32_t BotDeploymentSystem::DrawOfferedStartPosition() const
{
    return AnyOf(_battle.StartPositionProvider().StartPositions());
}

std::optional<Vector2> BotDeploymentSystem::FindPlaceInSafeCircle() const
{
    auto& zone = _battle.GetDeathZone();
    // Scales a random point of the unit circle to the zone: with the centre at (10, 10) and a
    // radius of 20, (0.5, 0) becomes (20, 10). Points on which nobody can stand are drawn again,
    // up to the limit.
    for (int i = 0; i < MAX_RETRIES; ++i)
        if (auto place = zone.CurrentPosition + zone.CurrentRadius * Random::InsideUnitCircle();
            _ground.IsTraversable(place))
            return place;
    return {};
}

// At the rim of his minimap, and without a long way round. A place to which no route leads counts as near.
std::optional<Vector2> BotDeploymentSystem::FindPlaceNearHuman()
{
    constexpr float LongestDetour = 1.5f;

    // The humans who were expected may not be here yet, or no longer; AnyOf must not get an empty
    // list.
    if (_humans.Count() == 0)
        return {};
    // Built on the first need and then kept for later searches.
    if (!_pathFindingJob)
        _pathFindingJob.emplace(_ground);

    // One human is drawn per call, and all tries go around him; the next tick may pick another.
    auto human = EntityManager().Get<TransformComponent>(AnyOf(_humans.Entities())).Position;
    float distance = Configs::GameConfigProvider::Instance().GetGameConfig().GeneralConfig.MinimapInterestRadius;

    // any of the tries is as good as another
    for (int i = 0; i < MAX_RETRIES; ++i)
    {
        auto place = human + distance * Lib::Engine::Mathematics::MathExtension::RandomOnUnitCircle();
        // The cheap test of the cell comes first and saves a path search for blocked places. With
        // a radius of 40, a route of up to 60 is accepted.
        if (_ground.IsTraversable(place) &&
            Lib::Engine::Pathfinding::LengthOf(_pathFindingJob->FindPath(human, place)) <= LongestDetour * distance)
            return place;
    }
    return {};
}

}
