/*
 * Decides whether one entity sees another by tests that stop at the first yes: death and sides,
 * the tag for those always visible, the origin's own sight, and then that of his teammates. A
 * single pair of eyes must pass both the building test and the distance test; one teammate can't
 * supply the first and another the second. The static variant works purely on the components it is
 * given and knows nothing of death, sides or teams.
 */
#include "battle/match/visibility/visibility_system.h"

#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/world/entity_manager_extensions.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Stats;
using Component::Space::TransformComponent;

bool VisibilitySystem::IsVisible(Entity origin, Entity target)
{
    auto& entities = EntityManager();
    // A yes here doesn't mean a target worth acting on: the dead and those who aren't enemies pass
    // at any distance and inside any building.
    if (entities.Has<TagDead>(target) || !IsEnemies(entities, origin, target))
        return true;

    if (entities.Has<Component::Actor::TagAlwaysVisibleOnBattleMap>(target))
        return true;

    if (Sees(origin, target))
        return true;

    // what the long dead saw last is never renewed
    return std::ranges::any_of(_teams.GetTeammates(origin), [&](Entity teammate) {
        // The origin has been asked already. A teammate who is dead but not yet long dead still
        // lends his sight.
        return teammate != origin && !entities.Has<TagLongDead>(teammate) && Sees(teammate, target);
    });
}

bool VisibilitySystem::Sees(Entity origin, Entity target)
{
    // The building test reads the components as they are now, while the distance may come from a
    // set filled on the origin's last turn.
    return IsVisibleInBuildings(origin, target) && _distances.IsVisible(origin, target);
}

bool VisibilitySystem::IsVisibleInBuildings(Entity origin, Entity target)
{
    auto* canSee = EntityManager().Find<CanSeeInsideBuildings>(origin);
    auto* located = EntityManager().Find<LocatedInsideBuildings>(target);
    // If either component is missing, buildings hide nothing. Otherwise one shared id is enough:
    // who sees into 3 and 5 sees a target located in 5, but not one in 7.
    return !canSee || !located || IsVisibleInBuildings(canSee->VisibleBuildingsIds, located->Value);
}

bool VisibilitySystem::CalculateIfEntityCanSeeTarget(const TransformComponent& entityTransform,
                                                     const VisionRadius& entityVisionRadius,
                                                     const CanSeeInsideBuildings& entityCanSeeInsideBuildings,
                                                     const TransformComponent& targetTransform,
                                                     const VisibilityRadius& targetVisibilityRadius,
                                                     const LocatedInsideBuildings& targetLocatedInsideBuildings)
{
    // Buildings are compared first, which saves the distance when they already hide the target.
    return IsVisibleInBuildings(entityCanSeeInsideBuildings.VisibleBuildingsIds, targetLocatedInsideBuildings.Value) &&
           DistanceVisibilitySystem::CalculateIfEntityCanSeeTarget(entityTransform, entityVisionRadius, targetTransform,
                                                                   targetVisibilityRadius);
}

}
