/*
 * Registers players into teams and gathers what each team knows together. BotTeamsSystem makes a
 * team when its first member appears and lets it renew its leader in each tick.
 * BotTeamBlackboardSystem notes the leaders' hits in each tick, while the nearest enemy and the
 * weapon grades are worked out in slices, from the bots' own blackboards and from direct looks at
 * the humans. Fallen targets are cleared in each tick after that, so a slice's result doesn't
 * outlive them.
 */
#include "bots/perception/bot_team_systems.h"

#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/spatial_bucket_system.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/foundation/world/entity_manager_extensions.h"
#include "bots/perception/bot_blackboard_system.h"
#include "bots/perception/bot_system_group.h"
#include "config/abilities/weapon_config.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"

#include <algorithm>
#include <limits>

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Stats;
using Component::Space::TransformComponent;
using Component::Teams::TeamId;
using Events::Payload::DamageEvent;
using Lib::Engine::Deref;
using Server::Component::TagDummy;

void BotTeamsSystem::Declare(ECS::SystemSchedule& runs) { runs.In<BotSystemGroup>().Before<BotCommanderSystem>(); }

void BotTeamsSystem::OnCreate()
{
    _players = MakeQuery().All<Component::Snapshot::TagPlayer, TeamId>().None<TagDummy>();
}

BotTeamsSystem::BotTeam* BotTeamsSystem::GetTeam(std::int32_t teamId) const
{
    // The list holds pointers, and the projection reads the id through them. An unknown id gives
    // null, which OnUpdate takes as the sign to make the team.
    auto team = std::ranges::find(_teams, teamId, &BotTeam::TeamId);
    return team == _teams.end() ? nullptr : *team;
}

void BotTeamsSystem::OnUpdate()
{
    // Once nobody is left to register, the walk over the players is skipped altogether.
    if (_playersLeftToRegister != 0)
        _players.ForEach([&](Entity player, TeamId& id) {
            auto* team = GetTeam(id.Id);
            // The deque doesn't move its elements when it grows at the end, so the pointers in
            // _teams and those handed out by GetTeam stay good. A vector of teams would break
            // them.
            if (!team)
                team = _teams.emplace_back(&_storage.emplace_back(BotTeam{id.Id}));
            // The walk meets registered players again in later ticks; without this they would be
            // added twice and use up the count.
            if (team->ContainsPlayer(player))
                return;
            team->AddPlayer(EntityManager(), player);
            --_playersLeftToRegister;
        });

    // Comes after the registering, so a new team has its leader in the same tick.
    for (auto* team : _teams)
        team->Update(EntityManager());
}

BotTeamBlackboardSystem::BotTeamBlackboardSystem()
    : _timeSlicedUpdater(
          1,
          [this](BotTeam* team) {
              FindNearestEnemy(*team);
              CountWeaponGrades(*team);
          },
          [](BotTeam* team) { return !team->TeamWiped; })
{}

void BotTeamBlackboardSystem::OnCreate()
{
    _botTeamsSystem = &Deref(World().FindSystem<BotTeamsSystem>());
    _spatialBucketSystem = &Deref(World().FindSystem<SpatialBucketSystem>());
    _bigRadius = EntityManager().GetSingleton<ServerGlobalSettingsComponent>().Shared.MinimapInterestRadius;

    _playerGroup = MakeQuery()
                       .All<TagAlive, Component::Identity, TransformComponent, TagWinnablePlayer>()
                       .None<Component::Motion::Status::InvisibilityStatus, InAstralWorld, TagDummy>();
    _spatialBucketSystem->RegisterGroups({_playerGroup});
    _actorAttackEvents = MakeQuery().All<DamageEvent>();
}

// that system is added after this one
void BotTeamBlackboardSystem::OnStartRunning()
{
    _botBlackboardSystem = &Deref(World().FindSystem<BotBlackboardSystem>());
}

void BotTeamBlackboardSystem::OnUpdate()
{
    // Hits are read in each tick rather than in the slices, which would miss most of them. They
    // come before the clearing below, so a target killed by the very hit is dropped at once.
    _actorAttackEvents.ForEach([&](DamageEvent& damage) { NoteHit(damage.Caster, damage.Subject.Entity); });
    _timeSlicedUpdater.Update(_botTeamsSystem->Teams());

    for (auto* team : _botTeamsSystem->Teams())
    {
        auto& boss = team->Blackboard.BossOrMiniBossLeaderAttacked;
        // Covers both a target that is gone and one that is dead but still there.
        if (!team->TeamWiped && (!EntityManager().Exists(boss) || EntityManager().Has<TagDead>(boss)))
        {
            boss = Entity::Null;
            team->Blackboard.BossOrMiniBossLeaderAttackedTime = 0;
        }
        // or his mates would turn to one who has just fallen
        if (auto& enemy = team->Blackboard.NearestEnemyPlayer; !EntityManager().Has<TagAlive>(enemy))
            enemy = Entity::Null;
    }
}

void BotTeamBlackboardSystem::NoteHit(Entity caster, Entity target)
{
    // The target needs both the minimap tag and a SpeedMax; hits on anything else are ignored.
    if (!EntityManager().Has<Component::Actor::TagActorVisibleOnMinimap>(target) ||
        !EntityManager().Has<SpeedMax>(target))
        return;

    for (auto* team : _botTeamsSystem->Teams())
        if (!team->TeamWiped && team->Leader == caster)
        {
            // The latest hit wins: a leader who turns to another boss turns the team's note with
            // him.
            team->Blackboard.BossOrMiniBossLeaderAttacked = target;
            team->Blackboard.BossOrMiniBossLeaderAttackedTime = float(Lib::Engine::Clock::Now());
        }
}

void BotTeamBlackboardSystem::FindNearestEnemy(BotTeam& team)
{
    auto& entities = EntityManager();
    auto& board = team.Blackboard;
    board.NearestEnemyPlayer = Entity::Null;
    // Starts at the largest float so that any enemy is nearer. The distance means something only
    // while NearestEnemyPlayer isn't Null, for the clearing in OnUpdate resets the entity alone.
    board.NearestEnemyPlayerDistance = std::numeric_limits<float>::max();
    auto keepNearer = [&](const Server::Bots::ActorWithData& enemy) {
        if (enemy.DistanceToBot >= board.NearestEnemyPlayerDistance)
            return;
        board.NearestEnemyPlayer = enemy.Actor;
        board.NearestEnemyPlayerDistance = enemy.DistanceToBot;
    };

    // The blackboard of a fallen bot is never renewed: his last enemy would stay the nearest for ever.
    for (auto bot : team.Bots)
        if (auto& enemy = _botBlackboardSystem->GetBlackboard(bot).NearestPlayer;
            enemy && enemy->Actor != board.NearestEnemyPlayer && entities.Has<TagAlive>(bot))
            keepNearer(*enemy);

    // what a human sees is not known, so anybody near him counts
    for (auto human : team.Humans)
    {
        // A human without a transform has no place to search from.
        auto* transform = entities.Find<TransformComponent>(human);
        if (!transform)
            continue;
        auto enemy = _spatialBucketSystem->FindClosestInRadius(_playerGroup, human, _bigRadius, [&](Entity other) {
            return other != human && IsEnemies(entities, human, other);
        });
        if (enemy != Entity::Null)
            keepNearer({enemy, entities, transform->Position});
    }
}

void BotTeamBlackboardSystem::CountWeaponGrades(BotTeam& team)
{
    auto& board = team.Blackboard;
    board.WeaponGradeSum = 0;
    // The bounds start crossed so that the first grade sets both: grades 2, 4 and 0 give sum 6,
    // least 0 and greatest 4. If nobody is counted they stay at 5 and 0. MAX_GRADE mustn't lie
    // below the highest real grade, or the least would come out too low.
    board.MinTeamWeaponGrade = MAX_GRADE;
    board.MaxTeamWeaponGrade = MIN_GRADE;
    auto count = [&](std::int32_t grade) {
        board.WeaponGradeSum += grade;
        board.MinTeamWeaponGrade = std::min(board.MinTeamWeaponGrade, grade);
        board.MaxTeamWeaponGrade = std::max(board.MaxTeamWeaponGrade, grade);
    };

    // Taken from the last refill. A fallen bot gets no more of them, so the grade he had then goes
    // on counting.
    for (auto bot : team.Bots)
        count(_botBlackboardSystem->GetBlackboard(bot).BotWeaponGrade);
    // Humans have no refilled blackboard, so their weapon is read directly. An empty hand counts
    // as MIN_GRADE, while a human without EquippedItems isn't counted at all.
    for (auto human : team.Humans)
        if (auto* items = EntityManager().Find<Component::Inventory::EquippedItems>(human))
            count(items->ActiveWeaponConfig() ? items->ActiveWeaponConfig()->Grade : MIN_GRADE);
}

}
