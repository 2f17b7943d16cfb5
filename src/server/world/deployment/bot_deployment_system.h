#pragma once

#include "bots/path_finding/path_finding_job.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system.h"
#include "server/world/deployment/bot_deployment_plan.h"

#include <optional>

namespace Mechanic::Battle::Impl::Server
{
class BattleWorld;
class IBattleStatisticsEmitter;
}

namespace Mechanic::Battle::Impl::Shared::System
{

// Brings the planned bots into the battle when their time has come.
//
// - Alone they come in their order, each by its strategy. One that finds no place holds back the rest.
// - In teams a leading bot takes any offered start position, and the others follow their leader there.
// - Where no human will come, nobody waits for one.
class BotDeploymentSystem final : public ECS::System
{
public:
    using Record = Server::BotDeploymentRecord;

    // tries to find a place, in one tick
    static constexpr int MAX_RETRIES = 5;
    // so many seconds before a follower comes, his team sees where
    static constexpr float TIMER_BEFORE_DEPLOY = 3;

    // The references must outlive it.
    BotDeploymentSystem(Server::BattleWorld& battle, const Lib::Engine::Pathfinding::BakedGraphProvider& ground,
                        std::vector<Record> plan, Server::IBattleStatisticsEmitter& statistics);

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void DeployLoners(double time);
    void DeployTeams(double time);

    // Each answers whether the bot has come.
    bool TryDeployByStrategy(const Record& bot);
    bool TryDeployWithTeam(const Record& bot, double time);
    bool TryDeployAtPosition(const Record& bot, std::optional<Vector2> position);
    bool DeployAtStartPosition(const Record& bot, std::int32_t startPositionId);
    void InitializeBot(const Record& bot, Entity fighter);

    std::int32_t DrawOfferedStartPosition() const;
    std::optional<Vector2> FindPlaceInSafeCircle() const;
    std::optional<Vector2> FindPlaceNearHuman();

    Server::BattleWorld& _battle;
    const Lib::Engine::Pathfinding::BakedGraphProvider& _ground;
    Server::IBattleStatisticsEmitter& _statistics;
    const bool _expectsHumans;
    // those who are still to come
    std::vector<Record> _plan;
    ECS::Query _humans;
    // large, and many battles never need it
    std::optional<Lib::Engine::Pathfinding::PathFindingJob> _pathFindingJob;
};

}
