#pragma once

#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/identity/teammate_system.h"
#include "battle/foundation/model/i_visibility.h"
#include "battle/match/visibility/distance_visibility_system.h"

namespace Mechanic::Battle::Impl::Shared::System
{

// Answers who sees whom, for everybody who is about to act on a target. Distance, bushes and buildings hide; walls hide
// nobody who stands outside. What a teammate sees, one sees too.
class VisibilitySystem final : public ECS::System, public IVisibility
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<VisibilitySystemGroup>(); }

    VisibilitySystem(const CatchActorsAroundPlayersSystem& actors, DistanceVisibilitySystem& distances,
                     TeammateSystem& teams)
        : _actors(actors),
          _distances(distances),
          _teams(teams)
    {}

    bool IsVisible(Entity origin, Entity target) override;
    const std::vector<Entity>* GetActorsAroundPlayer(Entity player) override
    {
        return _actors.GetActorsAroundPlayer(player);
    }

    // with his own eyes, and now
    static bool
    CalculateIfEntityCanSeeTarget(const Component::Space::TransformComponent& entityTransform,
                                  const Component::Stats::VisionRadius& entityVisionRadius,
                                  const Component::Stats::CanSeeInsideBuildings& entityCanSeeInsideBuildings,
                                  const Component::Space::TransformComponent& targetTransform,
                                  const Component::Stats::VisibilityRadius& targetVisibilityRadius,
                                  const Component::Stats::LocatedInsideBuildings& targetLocatedInsideBuildings);

    // Who is in a building is seen only from where one sees into it.
    static bool IsVisibleInBuildings(const Lib::Struct::FixedUshortSet4& originCanSee,
                                     const Lib::Struct::FixedUshortSet4& targetLocated)
    {
        return targetLocated.AllElementsAreZero() || originCanSee.Intersects(targetLocated);
    }
    bool IsVisibleInBuildings(Entity origin, Entity target);

protected:
    void OnUpdate() override {}

private:
    bool Sees(Entity origin, Entity target);

    const CatchActorsAroundPlayersSystem& _actors;
    DistanceVisibilitySystem& _distances;
    TeammateSystem& _teams;
};

}
