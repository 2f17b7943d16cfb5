#pragma once

#include "bots/perception/bot_team.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system.h"
#include "engine_support/timing/time_sliced_updater.h"

#include <deque>
#include <span>

// Only in battles of teams.
namespace Mechanic::Battle::Impl::Shared::System
{

class BotBlackboardSystem;
class SpatialBucketSystem;

// Gathers the players into teams, and keeps a leader for each.
class BotTeamsSystem final : public ECS::System
{
public:
    using BotTeam = Server::Bots::BotTeam;

    static void Declare(ECS::SystemSchedule& runs);

    // Who comes after so many joins no team.
    explicit BotTeamsSystem(std::int32_t expectedPlayers) : _playersLeftToRegister(expectedPlayers) {}

    // in the order of their making; they live as long as the world
    std::span<BotTeam* const> Teams() const { return _teams; }
    // none before its first member has come
    BotTeam* GetTeam(std::int32_t teamId) const;

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    std::deque<BotTeam> _storage;
    std::vector<BotTeam*> _teams;
    ECS::Query _players;
    std::int32_t _playersLeftToRegister;
};

// Renews each team's blackboard once a second.
class BotTeamBlackboardSystem final : public ECS::System
{
public:
    using BotTeam = Server::Bots::BotTeam;

    static constexpr std::int32_t MIN_GRADE = 0;
    static constexpr std::int32_t MAX_GRADE = 5;

    BotTeamBlackboardSystem();

protected:
    void OnCreate() override;
    void OnStartRunning() override;
    void OnUpdate() override;

private:
    void NoteHit(Entity caster, Entity target);
    void FindNearestEnemy(BotTeam& team);
    void CountWeaponGrades(BotTeam& team);

    Lib::Engine::TimeSlicedUpdater<BotTeam*> _timeSlicedUpdater;
    BotTeamsSystem* _botTeamsSystem = nullptr;
    SpatialBucketSystem* _spatialBucketSystem = nullptr;
    BotBlackboardSystem* _botBlackboardSystem = nullptr;
    float _bigRadius = 0;
    ECS::Query _playerGroup;
    ECS::Query _actorAttackEvents;
};

}
