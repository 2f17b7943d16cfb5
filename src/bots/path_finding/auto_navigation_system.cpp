/*
 * Turns each walker's navigation target into a direction to move and look in. A route is cached
 * per identity and kept while its target hardly moves; otherwise TryFindPath plans a new one,
 * straight if the way is free and by search if not. The smoothing strategy then gives the
 * direction along the route, and without one the fighter heads straight for the target.
 * TargetPosition ties this together: while it is set, the path has a strategy with a route, which
 * both ProcessNavigation and RouteOf rely on.
 */
#include "bots/path_finding/auto_navigation_system.h"

#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/ground/graph_bake.h"
#include "battle/movement/character_physics_2d.h"
#include "core/logging/debug_logger.h"
#include "core/math/math_extension.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component;
using namespace Component::Movement;
using namespace Lib::Engine::Mathematics;
using namespace Lib::Engine::Pathfinding;
using Server::Component::NavigationTarget;
using Space::TransformComponent;

// a target that has moved so far needs a new route
static constexpr float TargetTolerance = 0.5f;

void AAutoNavigationSystem::OnCreate()
{
    // Dead or knocked-down fighters aren't matched, so their look and velocity stay untouched
    // here.
    _walkers = MakeQuery()
                   .All<Identity, TransformComponent, NavigationTarget, Stats::TagAlive, DesiredLookDirection,
                        DesiredVelocity>()
                   .None<Stats::TagKnockedDown>();
}

void AAutoNavigationSystem::OnUpdate()
{
    _walkers.ForEach([&](Entity fighter, Identity& identity, TransformComponent& transform, NavigationTarget& target,
                         DesiredLookDirection& look, DesiredVelocity& velocity) {
        // Without a target, look and velocity keep what others have written.
        if (target != NavigationTarget::Null)
            look.Value = velocity.Value =
                ProcessNavigation(fighter, _pathCache.GetOrAdd(identity.Value), transform.Position, target.Position);
    });
}

Vector2 AAutoNavigationSystem::ProcessNavigation(Entity fighter, NavigationPath& path, Vector2 position, Vector2 target)
{
    // a route to a target in a wall ends beside it, and doesn't lead to one that has come out
    const bool isStillGood =
        path.TargetPosition && path.FinishOutOfWallRetries == 0 &&
        glm::distance(*path.TargetPosition, target) < TargetTolerance &&
        (_bakedGraphProvider.IsTraversable(*path.TargetPosition) || !_bakedGraphProvider.IsTraversable(target));
    // The strategy is safe to use in either case: a good route has one already, and TryFindPath
    // creates it before it returns true.
    if (isStillGood || TryFindPath(fighter, path, position, target))
        if (auto direction = path.SmoothingStrategy->TryGetMoveDirection(position, target))
            return *direction;

    // Forgetting the target makes the next tick plan afresh. Until then the fighter walks straight
    // on, or stands if he is already there.
    path.TargetPosition.reset();
    return VectorExtension::NormalizeSafely(target - position, {0, 0});
}

bool AAutoNavigationSystem::TryFindPath(Entity fighter, NavigationPath& path, Vector2 position, Vector2 target)
{
    auto* collider = EntityManager().Find<ColliderRadius>(fighter);
    const float radius = collider ? collider->Value : JPSConstants::AGENT_RADIUS;
    auto start = TryGetStartOutOfWall(_bakedGraphProvider, position, radius);
    if (!start)
        return false;

    // The route may refer to this local array, so it is valid only until the function returns.
    const Vector2 straight[] = {position, target};
    std::span<const Vector2> route = straight;
    if (!IsWayFree(position, target, radius))
    {
        // Counts real searches only; straight ways don't add to it.
        _searchCount++;
        route = _pathFindingJob.FindPath(*start, GetFinishOutOfWall(path, target));
    }
    if (route.empty())
    {
        Lib::Engine::Logging::DebugLogger::LogError(
            Lib::Engine::Format("Bug. Path Finding Job failed to find a path from ({0:F1}, {1:F1}) to ({2:F1}, {3:F1})",
                                position.x, position.y, target.x, target.y));
        return false;
    }

    if (!path.SmoothingStrategy)
        path.SmoothingStrategy = MakeStrategy();
    path.SmoothingStrategy->Init(radius, route);
    // Keeps the target as asked for, not a finish moved out of a wall. Later targets are compared
    // with this point, so small moves add up: two of 0.3 the same way make 0.6 and bring a new
    // route.
    path.TargetPosition = target;
    return true;
}

// In a fight targets move all the time, and hardly ever behind something.
bool AAutoNavigationSystem::IsWayFree(Vector2 from, Vector2 to, float radius) const
{
    // The cheap tests come first, so the cast is made only for a short way to free ground.
    return glm::distance(from, to) < LONGEST_WAY_WITHOUT_SEARCH && _bakedGraphProvider.IsTraversable(to) &&
           !Lib::Engine::Physics::CharacterPhysics2D::CircleCastSkinned(from, radius, to - from, ObstacleMask());
}

// Gives the position itself, or the centre of a free neighbouring cell when the fighter stands in
// a blocked one, or nothing if no neighbour will do.
std::optional<Vector2> AAutoNavigationSystem::TryGetStartOutOfWall(const BakedGraphProvider& ground, Vector2 pos,
                                                                   float colliderRadius)
{
    if (ground.IsTraversable(pos))
        return pos;

    // far from the grid all neighbours are outside it too
    const Vector2Int cell =
        glm::clamp(BakedGraphProvider::GetGridCellByCoords(pos).Value, Vector2Int(-2), ground.GetSize() + 1);
    for (int x = cell.x - 1; x <= cell.x + 1; x++)
        for (int y = cell.y - 1; y <= cell.y + 1; y++)
        {
            Vector2 point = GraphCell{{x, y}}.GetCenterPosition();
            // The cast from the cell to the fighter rules out a start on the far side of an
            // obstacle. The first cell that fits is taken, not the nearest.
            if (ground.IsTraversable(x, y) && !Lib::Engine::Physics::CharacterPhysics2D::CircleCastSkinned(
                                                  point, colliderRadius, pos - point, ObstacleMask()))
                return point;
        }
    return std::nullopt;
}

Vector2 AAutoNavigationSystem::GetFinishOutOfWall(NavigationPath& path, Vector2 pos) const
{
    if (_bakedGraphProvider.IsTraversable(pos))
        return pos;

    for (int tries = 0; tries < MAX_RETRIES_PER_FRAME; tries++)
    {
        // The count outlives the call, so the ring goes on widening in later ticks. With four
        // tries per tick, the first tick would look 0 to 3 steps out and the next 4 to 7. While
        // the count isn't 0, ProcessNavigation doesn't keep the route, which is what brings the
        // next tries.
        float distance = static_cast<float>(path.FinishOutOfWallRetries++) * RETRY_RADIUS_STEP;
        if (Vector2 candidate = pos + distance * MathExtension::RandomOnUnitCircle();
            _bakedGraphProvider.IsTraversable(candidate))
        {
            path.FinishOutOfWallRetries = 0;
            return candidate;
        }
    }
    // the search moves it itself
    return pos;
}

// Looks the path up without creating one. The result is empty for a fighter without identity,
// without a path, or whose route was given up.
std::span<const Vector2> AAutoNavigationSystem::RouteOf(Entity fighter)
{
    auto* identity = EntityManager().Find<Identity>(fighter);
    auto* path = identity ? _pathCache.Find(identity->Value) : nullptr;
    return path && path->TargetPosition ? path->SmoothingStrategy->Waypoints() : std::span<const Vector2>();
}

}
