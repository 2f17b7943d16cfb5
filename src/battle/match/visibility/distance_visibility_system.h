#pragma once

#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/visibility/catch_actors_around_players_system.h"
#include "battle/match/visibility/entity_set.h"

namespace Mechanic::Battle::Impl::Shared::System
{

// One sees as far as the smaller of two radii reaches: his own sight, and that from which the other can be seen.
class DistanceVisibilitySystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<VisibilitySystemGroup>(); }

    DistanceVisibilitySystem(const VisibilitySystemTimeSlicing& slicing, const CatchActorsAroundPlayersSystem& actors)
        : _slicing(slicing),
          _actors(actors)
    {}

    // A player who has ever seen somebody is answered from his last turn, and sees only actors of his list. For all
    // others it is measured now.
    bool IsVisible(Entity origin, Entity target);

    // false when one of them is gone
    bool CalculateIfEntityCanSeeTarget(Entity entity, Entity target);
    static bool CalculateIfEntityCanSeeTarget(const Component::Space::TransformComponent& entityTransform,
                                              const Component::Stats::VisionRadius& entityVisionRadius,
                                              const Component::Space::TransformComponent& targetTransform,
                                              const Component::Stats::VisibilityRadius& targetVisibilityRadius);

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void Look(Entity player);

    const VisibilitySystemTimeSlicing& _slicing;
    const CatchActorsAroundPlayersSystem& _actors;
    ECS::Query _players;
    std::unordered_map<Entity, EntitySet> _playerToVisibleEntities;
};

}
