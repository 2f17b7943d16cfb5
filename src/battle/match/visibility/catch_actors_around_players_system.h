#pragma once

#include "battle/foundation/space/spatial_bucket_system.h"
#include "battle/match/visibility/visibility_system_time_slicing.h"

#include <unordered_map>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::System
{

// Lists for each player whom he might see: who is near and not invisible, and who is always on the minimap.
class CatchActorsAroundPlayersSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<VisibilitySystemGroup>().Before<ConditionalVisibilitySystem, DistanceVisibilitySystem>();
    }

    CatchActorsAroundPlayersSystem(const VisibilitySystemTimeSlicing& slicing, SpatialBucketSystem& buckets)
        : _slicing(slicing),
          _buckets(buckets)
    {}

    // None for who is long dead or has met nobody yet. Some of the actors may be gone by now.
    const std::vector<Entity>* GetActorsAroundPlayer(Entity player) const;
    // the same, with nobody for none
    std::span<const Entity> ActorsAround(Entity player) const;

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void Collect(Entity player);

    const VisibilitySystemTimeSlicing& _slicing;
    SpatialBucketSystem& _buckets;
    ECS::Query _players, _longDeadPlayers, _visibleCreatures, _alwaysVisibleCreatures;
    float _minimapInterestRadius = 0;
    float _maxRadius = 0;
    std::unordered_map<Entity, std::vector<Entity>> _playerToActorsAround;
    std::vector<Entity> _visibleTargetsBuffer;
};

}
