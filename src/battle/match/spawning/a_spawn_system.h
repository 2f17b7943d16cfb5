#pragma once

#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/model/i_player_notification_sender.h"
#include "battle/match/ground/spawn_point_provider.h"
#include "config/battle_rules/spawn_config.h"
#include "engine/base/ordered_map.h"
#include "engine/ecs/system_group.h"

#include <span>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::System
{

// Once in each stage of the zone, chooses markers inside the safe circle at which something appears.
//
// - A certain point is used when its loot category is the stage's.
// - A free point is used by a chance that follows the number of living players near it, and never without one.
// - No point is used twice in a match.
template <class TConfig>
class ASpawnSystem : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::SimulationSystemGroup>(); }

protected:
    using Point = SpawnPoint<TConfig>;

    struct ProbabilitySpawnPoint
    {
        // its place in _points
        std::size_t Index;
        // percent
        std::uint32_t Probability;
    };

    // reads the markers of the loaded scenes
    ASpawnSystem(const Configs::ISpawnConfig& spawnConfig, Server::IPlayerNotificationSender& notificationSender,
                 const Configs::ScenarioConfig& scenario);

    void OnCreate() override;
    void OnUpdate() override;

    // at the points that have won their rolls
    virtual void SpawnObjects(std::span<const Point> points) = 0;

    const Configs::ISpawnConfig& SpawnConfig;
    Server::IPlayerNotificationSender& NotificationSender;

private:
    using DeathZone = Component::DeathZone::DeathZone;

    struct Stage
    {
        float StartTime;
        bool IsNotified = false;
        bool IsProcessed = false;
    };

    std::vector<ProbabilitySpawnPoint> FindCandidates(const DeathZone& zone) const;
    std::vector<Point> Roll(const std::vector<ProbabilitySpawnPoint>& candidates);

    const std::vector<Point> _points;
    std::vector<bool> _isUsed;
    Lib::Engine::Map<std::int32_t, Stage> _stages;
    ECS::Query _playersGroup;
};

}
