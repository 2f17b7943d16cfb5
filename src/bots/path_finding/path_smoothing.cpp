/*
 * Turns a route into a walking direction, one call at a time. Init copies the points and starts
 * over; each TryGetMoveDirection then moves a mark forward along them and aims at it. One
 * strategy's mark is the index of the last point reached, the other's is a probe that slides
 * between points as long as the walker's body could follow in a straight line.
 */
#include "bots/path_finding/path_smoothing.h"

#include "battle/match/ground/graph_bake.h"
#include "battle/movement/character_physics_2d.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using Lib::Engine::Mathematics::VectorExtension;

static Vector2 Toward(Vector2 from, Vector2 to) { return VectorExtension::NormalizeSafely(to - from, {0, 0}); }

void NoSmoothingStrategy::Init(float, std::span<const Vector2> waypoints)
{
    _waypoints.assign(waypoints.begin(), waypoints.end());
    _currentWaypoint = 0;
}

std::optional<Vector2> NoSmoothingStrategy::TryGetMoveDirection(Vector2 position, Vector2)
{
    // Aims at the point after the current one, so the route's first point is never a goal. Adding
    // 1 on the left keeps an empty route from wrapping around.
    for (; _currentWaypoint + 1 < _waypoints.size(); _currentWaypoint++)
        if (Vector2 next = _waypoints[_currentWaypoint + 1]; glm::distance(position, next) > WAYPOINT_RADIUS)
            return Toward(position, next);
    return std::nullopt;
}

bool Probe::IsProbeAtFinish() const
{
    constexpr float EPS = 0.00001f;
    return _waypointIndex + 2 == _waypoints.size() && _segmentPointer > 1 - EPS;
}

Vector2 Probe::GetPosition() const
{
    Vector2 from = _waypoints[_waypointIndex];
    return from + (_waypoints[_waypointIndex + 1] - from) * _segmentPointer;
}

Probe Probe::GetNext() const
{
    Probe next = *this;
    // On a segment of length 5 the probe stands at 0, 2 and 4, then at the start of the next
    // segment, which is the same place as 5. Testing the length first also avoids a division by
    // zero between equal points.
    const float length = glm::distance(_waypoints[_waypointIndex], _waypoints[_waypointIndex + 1]);
    if (length >= STEP_SIZE && _segmentPointer + STEP_SIZE / length <= 1)
        next._segmentPointer += STEP_SIZE / length;
    else if (_waypointIndex + 2 == _waypoints.size())
        next._segmentPointer = 1;
    else
    {
        next._waypointIndex++;
        next._segmentPointer = 0;
    }
    return next;
}

void SingleProbeSmoothingStrategy::Init(float radius, std::span<const Vector2> waypoints)
{
    _waypoints.assign(waypoints.begin(), waypoints.end());
    // The probe views _waypoints without owning them, so it must be made anew after each assign.
    _probe = Probe(_waypoints);
    _smoothingAgentRadius = radius;
    _layerMask = Lib::Engine::Pathfinding::ObstacleMask();
}

std::optional<Vector2> SingleProbeSmoothingStrategy::TryGetMoveDirection(Vector2 position, Vector2 targetPosition)
{
    // he was pushed behind something
    if (!_probe.IsValid() || !CanSeeProbe(position))
        return std::nullopt;

    for (int move = 0; move < MOVES_PER_FRAME && !_probe.IsProbeAtFinish(); move++)
    {
        Probe next = _probe.GetNext();
        if (!CanGetToProbe(position, next))
            break;
        _probe = next;
    }

    if (_probe.IsProbeAtFinish() && glm::distance(position, targetPosition) < WAYPOINT_RADIUS)
        return Vector2(0, 0);

    // Moves on even if the sweep above refused, or a walker who has reached the probe would have
    // no direction left. At the finish GetNext stays put.
    if (glm::distance(position, _probe.GetPosition()) < WAYPOINT_RADIUS)
        _probe = _probe.GetNext();
    return Toward(position, _probe.GetPosition());
}

// A thin ray, while CanGetToProbe sweeps the whole body: a corner that he would brush stops the
// probe but doesn't end the route.
bool SingleProbeSmoothingStrategy::CanSeeProbe(Vector2 position) const
{
    Vector2 way = _probe.GetPosition() - position;
    return !Lib::Engine::CollisionScene2D::Main().CastRay(position, way, glm::length(way), _layerMask);
}

bool SingleProbeSmoothingStrategy::CanGetToProbe(Vector2 position, const Probe& probe) const
{
    return !Lib::Engine::Physics::CharacterPhysics2D::CircleCastSkinned(position, _smoothingAgentRadius,
                                                                        probe.GetPosition() - position, _layerMask);
}

}
