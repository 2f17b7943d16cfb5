/*
 * Records the outlines of a server's effects over time and gives back those to be seen at a given
 * moment. Watch goes through three kinds of areas and the projectiles, and Note adds one moment,
 * stamped with the server's time, to the way of each entity found. Ways are kept after their
 * entities are gone, so At can still show an effect that has ended. At searches by halves, so the
 * moments of a way must be added in order of time.
 */
#include "tests/support/rehearsal/true_shapes.h"

#include "battle/foundation/lifetime/timer.h"
#include "battle/foundation/space/transform_component.h"
#include "engine/ecs/query.h"

#include <glm/geometric.hpp>

#include <numbers>

namespace Rehearsal
{

using namespace Lib::Engine;
using namespace Mechanic::Battle::Impl::Shared::Component::ShapeData;
using Mechanic::Battle::Impl::Shared::Component::Space::TransformComponent;
using Mechanic::Battle::Impl::Shared::Component::Timer::ServerTime;
using Line = TrueShapes::Line;

namespace
{

// An effect is seen a little later than it hits.
constexpr float lasting = 0.15f;

// The remainder leads from the last corner back to the first: three corners give three lines, 0-1,
// 1-2 and 2-0.
void Join(std::vector<Line>& lines, const std::vector<Vector2>& corners)
{
    for (std::size_t i = 0; i < corners.size(); ++i)
        lines.push_back({corners[i], corners[(i + 1) % corners.size()]});
}

// What a circle covers on its way.
std::vector<Line> Corridor(Vector2 from, Vector2 to, float radius)
{
    constexpr int stepsOfHalf = 18;
    const auto way = to - from;
    // Without a way there is nothing to normalize. Any direction will do then, as the two halves
    // form a full circle.
    const auto ahead = glm::length(way) > 0 ? glm::normalize(way) : Vector2(0, 1);
    const Vector2 aside(ahead.y, -ahead.x);

    std::vector<Vector2> corners;
    for (int i = 0; i <= 2 * stepsOfHalf + 1; ++i)
    {
        // Steps 0 to 18 go round the far end from 0 to 180 degrees, steps 19 to 37 round the near
        // end from 180 to 360. Subtracting one repeats the angle of 180 at the change of centre,
        // which makes one straight side; Join closes the other.
        const bool isAtEnd = i <= stepsOfHalf;
        const float angle = std::numbers::pi_v<float> * float(isAtEnd ? i : i - 1) / stepsOfHalf;
        corners.push_back((isAtEnd ? to : from) + radius * (std::cos(angle) * aside + std::sin(angle) * ahead));
    }
    std::vector<Line> lines;
    Join(lines, corners);
    return lines;
}

std::vector<Line> OutlineOf(const Shape2D& shape, const Pose2D& pose)
{
    // A rotation of 0 looks along (0, 1) with (1, 0) aside; a quarter turn looks along (1, 0).
    const Vector2 ahead(std::sin(pose.Rotation), std::cos(pose.Rotation)), aside(ahead.y, -ahead.x);
    auto place = [&](Vector2 point) {
        // The offset is added first, so it is scaled and turned together with the shape.
        point = (point + shape.Offset()) * pose.Scale;
        return pose.Position + point.x * aside + point.y * ahead;
    };

    // A corridor of no length is the circle itself.
    if (shape.Type() == Shape2D::Kind::Circle)
        return Corridor(place({0, 0}), place({0, 0}), shape.Radius());

    std::vector<Line> lines;
    const auto half = shape.Size() / 2.f;
    if (shape.Type() == Shape2D::Kind::Box)
        Join(lines, {place({-half.x, -half.y}), place({-half.x, half.y}), place(half), place({half.x, -half.y})});
    for (auto& edge : shape.Edges())
        lines.push_back({place(edge.From), place(edge.To)});
    return lines;
}

}

template <class Data, class MakeOutline>
void TrueShapes::Note(ECS::EntityManager& server, const MakeOutline& outline)
{
    const float now = server.GetSingleton<ServerTime>().Time;
    const ECS::Query shapes = server.MakeQuery().All<TransformComponent, Data>();
    shapes.ForEach([&](ECS::Entity shape, TransformComponent& transform, Data& data) {
        // An entity already known keeps its first entry, so From stays where it was first seen and
        // a projectile's corridor grows from there.
        auto& way = _ways.try_emplace(shape, Way{transform.Position, {}}).first->second;
        way.Moments.push_back({now, outline(way.From, transform, data)});
    });
}

void TrueShapes::Watch(ECS::EntityManager& server)
{
    auto area = [&](Vector2, const TransformComponent& transform, const auto& data) {
        const auto shape = _areas.GetCollider(data);
        return OutlineOf(shape.Shape, shape.At(transform.Position, transform.Rotation));
    };
    Note<CircleShapeData>(server, area);
    Note<RectShapeData>(server, area);
    Note<RingSegmentShapeData>(server, area);
    Note<ProjectileComponent>(
        server, [](Vector2 from, const TransformComponent& transform, const ProjectileComponent& projectile) {
            return Corridor(from, transform.Position, projectile.Radius);
        });
}

std::vector<Line> TrueShapes::At(float time) const
{
    std::vector<Line> all;
    for (auto& [shape, way] : _ways)
    {
        // Note adds a moment along with each new way, so there is always a last one. If that was
        // at 2.0, the effect is shown up to 2.15.
        if (time > way.Moments.back().Time + lasting)
            continue;
        // Finds the first moment after the time; the one before it counts. With moments at 1.0,
        // 1.1 and 1.2, a time of 1.15 shows that of 1.1. A time before them all shows the last,
        // where a projectile's way is longest.
        auto shown = std::ranges::upper_bound(way.Moments, time, {}, &Moment::Time);
        const auto& lines = shown == way.Moments.begin() ? way.Moments.back().Lines : std::prev(shown)->Lines;
        all.insert(all.end(), lines.begin(), lines.end());
    }
    return all;
}

}
