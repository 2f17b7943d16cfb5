#pragma once

#include "battle/foundation/battle_types.h"

#include <cstddef>
#include <numbers>
#include <optional>
#include <span>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::System
{

// so near counts as there
constexpr float WAYPOINT_RADIUS = std::numbers::sqrt2_v<float> / 2;

// Leads one walker along a route.
class IPathSmoothingStrategy
{
public:
    virtual ~IPathSmoothingStrategy() = default;

    // Begins a route, also after another one. The radius is the walker's.
    virtual void Init(float radius, std::span<const Vector2> waypoints) = 0;
    virtual std::span<const Vector2> Waypoints() const = 0;

    // Of length 1, or zero to stand. None when the route is of no use any more.
    virtual std::optional<Vector2> TryGetMoveDirection(Vector2 position, Vector2 targetPosition) = 0;
};

// Visits every point of the route.
class NoSmoothingStrategy final : public IPathSmoothingStrategy
{
public:
    void Init(float radius, std::span<const Vector2> waypoints) override;
    std::span<const Vector2> Waypoints() const override { return _waypoints; }
    std::optional<Vector2> TryGetMoveDirection(Vector2 position, Vector2 targetPosition) override;

private:
    std::vector<Vector2> _waypoints;
    std::size_t _currentWaypoint = 0;
};

// A point that slides forward along a route.
class Probe
{
public:
    static constexpr float STEP_SIZE = 2;

    Probe() = default;
    // at the route's second point
    explicit Probe(std::span<const Vector2> waypoints) : _waypoints(waypoints) {}

    bool IsValid() const { return _waypointIndex + 1 < _waypoints.size(); }
    bool IsProbeAtFinish() const;
    Vector2 GetPosition() const;
    // A step farther, but never past the end of its segment.
    Probe GetNext() const;

private:
    std::span<const Vector2> _waypoints;
    std::size_t _waypointIndex = 0;
    // from 0 at that point to 1 at the next
    float _segmentPointer = 1;
};

// Cuts corners: the walker heads for a probe, which runs ahead as far as he could walk straight.
class SingleProbeSmoothingStrategy final : public IPathSmoothingStrategy
{
public:
    static constexpr int MOVES_PER_FRAME = 3;

    // more than a route has, so that none allocates
    SingleProbeSmoothingStrategy() { _waypoints.reserve(256); }

    void Init(float radius, std::span<const Vector2> waypoints) override;
    std::span<const Vector2> Waypoints() const override { return _waypoints; }
    std::optional<Vector2> TryGetMoveDirection(Vector2 position, Vector2 targetPosition) override;

private:
    bool CanSeeProbe(Vector2 position) const;
    bool CanGetToProbe(Vector2 position, const Probe& probe) const;

    std::vector<Vector2> _waypoints;
    Probe _probe;
    float _smoothingAgentRadius = 0;
    std::int32_t _layerMask = 0;
};

}
