#pragma once

#include "battle/foundation/model/i_battle_statistics.h"
#include "battle/match/visibility/visibility_system.h"

#include <optional>

namespace Mechanic::Battle::Impl::Shared::System
{

// Tells telemetry how long humans stayed in bushes or buildings with no fighter seeing them, and why that ended. Who
// dies there isn't reported.
class VisibilityStatisticsSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<VisibilitySystemGroup>().After<SetActorsVisibilityToHumanPlayersSystem, ConditionalVisibilitySystem>();
    }

    VisibilityStatisticsSystem(const CatchActorsAroundPlayersSystem& actors, VisibilitySystem& visibility,
                               Server::IBattleStatisticsEmitter& statistics, Server::IStatisticsDataProvider& data)
        : _actors(actors),
          _visibility(visibility),
          _statistics(statistics),
          _data(data)
    {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    // a running period, and where it began
    struct VisibilityInfo
    {
        bool IsInsideBushes;
        bool IsInsideBuilding;
        float Duration = 0;
    };

    void Watch(Entity player, const Component::Stats::VisibilityRadius& radius, bool isInBuilding);
    bool IsSeenByFighter(Entity player);

    const CatchActorsAroundPlayersSystem& _actors;
    VisibilitySystem& _visibility;
    Server::IBattleStatisticsEmitter& _statistics;
    Server::IStatisticsDataProvider& _data;
    ECS::Query _humans;
    std::unordered_map<Entity, std::optional<VisibilityInfo>> _playerToVisibilityInfo;
};

}
