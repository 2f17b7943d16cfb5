/*
 * Owns the colliders and answers rays, circle casts, overlaps and distances. A query first brings
 * changed nodes up to date if AutoSync is on, then takes candidates from the grid and measures
 * each one exactly. Since the grid reports in no useful order, CastCircleAll and Overlap sort what
 * they find with Keep, by distance and creation number. Update lists a collider in the grid after
 * a change, and Distance measures a given collider without the grid.
 */
#include "engine/physics2d/collision_scene2d.h"

#include "engine/base/error.h"
#include "engine/physics2d/scene_collider2d.h"

#include <glm/geometric.hpp>

#include <algorithm>
#include <cmath>
#include <limits>

namespace Lib::Engine
{

namespace
{

// below this squared length a vector has no direction
constexpr double MinimumSquaredLength = 1.1754944e-38;

bool AreFinite(std::initializer_list<float> values)
{
    return std::ranges::all_of(values, [](float value) { return std::isfinite(value); });
}

// The path of a circle's centre, checked and in double.
struct Path
{
    Point2D From;
    double Radius;
    Point2D Direction;
    double Length;
};

// None when a number isn't finite.
std::optional<Path> MakePath(Vector2 from, float radius, Vector2 direction, float length)
{
    if (!AreFinite({from.x, from.y, radius, direction.x, direction.y, length}))
        return std::nullopt;

    Path path{Point2D(from), std::max(double(radius), 0.0), Point2D(direction), std::max(double(length), 0.0)};
    double squaredLength = glm::dot(path.Direction, path.Direction);
    // Without a direction the circle stays where it starts. The unit vector still has to be there,
    // because the touch tests calculate with it.
    if (squaredLength <= MinimumSquaredLength)
    {
        path.Direction = {0, 1};
        path.Length = 0;
    }
    else
    {
        path.Direction /= std::sqrt(squaredLength);
    }
    return path;
}

// Rounds a result, without a minus before zero.
float Rounded(double value) { return float(value) + 0.0f; }
Vector2 Rounded(Point2D value) { return {Rounded(value.x), Rounded(value.y)}; }

// Measures the start first, because FirstTouch only finds borders ahead of the circle and would
// miss a start deep inside.
std::optional<ShapeTouch> Cast(const PlacedShape& shape, const Path& path, double contactOffset)
{
    Nearness start = Measure(shape, path.From);
    double gap = start.Distance - path.Radius;
    // The gap can't shrink faster than the centre moves, so this shape is out of reach.
    if (gap > path.Length)
        return std::nullopt;

    if (gap > 0)
        return FirstTouch(shape, path.From, path.Radius, path.Direction, path.Length);

    // With radius 0.5 and offset 0.01, a centre 0.495 away overlaps by 0.005 and goes on with
    // radius 0.49. A centre 0.48 away overlaps by 0.02 and is a hit at once. The second test below
    // catches circles smaller than the offset: their radius becomes 0, and a centre on or in the
    // shape is still a hit.
    double radius = std::max(path.Radius - contactOffset, 0.0);
    if (gap < -contactOffset || start.Distance <= radius)
        return ShapeTouch{0, start.Away};

    return FirstTouch(shape, path.From, radius, path.Direction, path.Length);
}

// Compares distances already rounded to float, so hits that differ by less than that count as
// equally near and the older collider wins.
bool IsBefore(const Hit2D& a, const Hit2D& b)
{
    if (a.Distance != b.Distance)
        return a.Distance < b.Distance;

    return a.Collider->CreationNumber() < b.Collider->CreationNumber();
}

bool IsBefore(const Collider2D* a, const Collider2D* b) { return a->CreationNumber() < b->CreationNumber(); }

// Puts a result into its place. The last one falls out when there is no room.
template <class T>
void Keep(const T& result, std::span<T> out, int& count)
{
    // Searches from the back, where a full buffer has its worst result. With room for two and
    // distances 1 and 3, a new 2 gets place 1 and overwrites the 3. With more room, the 3 moves up
    // by one instead.
    int place = count;
    while (place > 0 && IsBefore(result, out[place - 1]))
        place--;
    if (place == int(out.size()))
        return;

    count = std::min(count + 1, int(out.size()));
    std::move_backward(out.begin() + place, out.begin() + count - 1, out.begin() + count);
    out[place] = result;
}

bool Touches(const PlacedShape& probe, const PlacedShape& shape)
{
    // Measure is negative inside a shape, so a circle that lies wholly within the other shape
    // touches it too.
    if (probe.Type == Shape2D::Kind::Circle)
        return Measure(shape, probe.Centre).Distance <= probe.Radius;

    if (shape.Type == Shape2D::Kind::Circle)
        return Measure(probe, shape.Centre).Distance <= shape.Radius;

    // What the search calls near depends on its past, an error must not.
    if (probe.Lower.x > shape.Upper.x || probe.Lower.y > shape.Upper.y || probe.Upper.x < shape.Lower.x ||
        probe.Upper.y < shape.Lower.y)
        return false;

    if (probe.Type == Shape2D::Kind::Polygon || shape.Type == Shape2D::Kind::Polygon)
        throw ArgumentError("A polygon can only be tested against circles.", "shape");

    return BoxesTouch(probe, shape);
}

}

CollisionScene2D::CollisionScene2D(const CollisionRules& rules) : _rules(rules)
{
    // Overlap places its shape here again and again, and clearing the edges keeps their memory.
    _probe.Edges.reserve(Shape2D::MaxPoints);
}

CollisionScene2D::~CollisionScene2D() = default;

CollisionScene2D& CollisionScene2D::Main()
{
    // never ends: colliders of kept nodes may outlive static objects
    static auto& scene = *new CollisionScene2D;
    return scene;
}

void CollisionScene2D::SetRules(const CollisionRules& rules)
{
    if (!_colliders.empty())
        throw InvalidOperationError("The collision rules can't change once there are colliders.");

    _rules = rules;
}

Collider2D& CollisionScene2D::Create(const Shape2D& shape, const Pose2D& pose, int layer, std::string name,
                                     SceneNode* node)
{
    CheckCollisionLayer(layer);
    auto& collider = *_colliders.emplace_back(new Collider2D(*this, std::move(name), _nextNumber++, node));
    collider._index = _colliders.size() - 1;
    collider._layer = layer;
    collider.SetShape(shape);
    collider.SetPose(pose);
    return collider;
}

void CollisionScene2D::Destroy(Collider2D& collider)
{
    // The grid holds plain pointers, so the collider must leave it before it is deleted.
    if (collider._isInGrid)
        _grid.Remove(collider);

    std::size_t index = collider._index;
    // The last collider takes over the free slot and must learn its new index. If the destroyed
    // one is itself the last, it just swaps with itself. This mixes up the order of the vector,
    // which is why age is read from the creation number.
    std::swap(_colliders[index], _colliders.back());
    _colliders[index]->_index = index;
    _colliders.pop_back();
}

void CollisionScene2D::Update(Collider2D& collider)
{
    // Must come before Place, because the grid finds the entries through the old bounds.
    if (collider._isInGrid)
        _grid.Remove(collider);

    auto& placed = collider._placed;
    if (collider._hasPose)
        placed.Place(collider._shape, collider._pose);

    // Triggers and inactive colliders are still placed, so Distance can measure them although no
    // query finds them.
    collider._isInGrid = collider._isActive && !collider._isTrigger && placed.Type != Shape2D::Kind::Void;
    if (collider._isInGrid)
        _grid.Insert(collider, std::int32_t(1u << collider._layer));
}

void CollisionScene2D::SyncTransforms()
{
    for (auto& collider : _changedNodes)
        if (collider)
            collider->FollowNow();
    _changedNodes.clear();
}

bool CollisionScene2D::CastRay(Vector2 from, Vector2 direction, float length, std::int32_t mask)
{
    auto path = MakePath(from, 0, direction, length);
    if (!path || path->Length <= 0)
        return false;

    SyncIfAsked();
    ++_queryCount;
    bool isHit = false;
    _grid.VisitPath(path->From, 0, path->Direction, path->Length, mask, [&](const Collider2D& collider) {
        auto& shape = collider._placed;
        // FirstTouch sees only borders ahead, so a start inside needs its own test. One hit is
        // enough, and the -1 ends the search.
        isHit =
            Measure(shape, path->From).Distance <= 0 || FirstTouch(shape, path->From, 0, path->Direction, path->Length);
        return isHit ? -1 : path->Length;
    });
    return isHit;
}

std::optional<Hit2D> CollisionScene2D::CastCircle(Vector2 from, float radius, Vector2 direction, float length,
                                                  std::int32_t mask)
{
    Hit2D first;
    // A buffer for one keeps just the best hit, and the search grows shorter with each nearer one.
    if (CastCircleAll(from, radius, direction, length, mask, {&first, 1}) == 0)
        return std::nullopt;

    return first;
}

int CollisionScene2D::CastCircleAll(Vector2 from, float radius, Vector2 direction, float length, std::int32_t mask,
                                    std::span<Hit2D> out)
{
    auto path = MakePath(from, radius, direction, length);
    if (!path || out.empty())
        return 0;

    SyncIfAsked();
    ++_queryCount;
    int count = 0;
    double reach = path->Length;
    // Hits may arrive in any order, so the search goes on after the first. With room for one and a
    // hit at 3, reach becomes the next float above 3: a collider at exactly 3 is still visited,
    // and wins if it is older.
    _grid.VisitPath(path->From, path->Radius, path->Direction, reach, mask, [&](Collider2D& collider) {
        if (auto touch = Cast(collider._placed, *path, _rules.ContactOffset))
            Keep(Hit2D{&collider, Rounded(touch->Normal), Rounded(touch->Distance)}, out, count);

        // Only nearer hits matter once there is no room, and older ones as near as the last.
        if (count == int(out.size()))
            reach = std::min(path->Length,
                             double(std::nextafter(out.back().Distance, std::numeric_limits<float>::infinity())));
        return reach;
    });
    return count;
}

int CollisionScene2D::Overlap(const Shape2D& shape, const Pose2D& pose, std::int32_t mask, std::span<Collider2D*> out)
{
    if (out.empty() || !shape.IsFinite() || !IsFinite(pose))
        return 0;

    SyncIfAsked();
    ++_queryCount;
    _probe.Place(shape, pose);
    if (_probe.Type == Shape2D::Kind::Void)
        return 0;

    int count = 0;
    _grid.VisitBox(_probe.Lower, _probe.Upper, mask, [&](Collider2D& collider) {
        if (Touches(_probe, collider._placed))
            Keep(&collider, out, count);
        // The oldest may come last, so even a full buffer doesn't end the search.
        return true;
    });
    return count;
}

bool CollisionScene2D::OverlapsAny(Vector2 centre, float radius, std::int32_t mask)
{
    if (!AreFinite({centre.x, centre.y, radius}))
        return false;

    SyncIfAsked();
    ++_queryCount;
    Point2D point(centre);
    double reach = std::max(double(radius), 0.0);
    bool isFound = false;
    // The box around the circle also takes in its corners, so each candidate is measured before it
    // counts.
    _grid.VisitBox(point - reach, point + reach, mask, [&](const Collider2D& collider) {
        isFound = Measure(collider._placed, point).Distance <= reach;
        return !isFound;
    });
    return isFound;
}

Separation CollisionScene2D::Distance(Vector2 centre, float radius, const Collider2D& collider)
{
    SyncIfAsked();
    auto& shape = collider._placed;
    if (shape.Type == Shape2D::Kind::Void || !AreFinite({centre.x, centre.y, radius}))
        return {std::numeric_limits<float>::infinity(), centre, centre};

    Point2D from(centre);
    double reach = std::max(double(radius), 0.0);
    Nearness nearness = Measure(shape, from);
    // For a centre at (0, 5) above a box whose top is at 3, radius 1 gives distance 1 with the
    // points (0, 4) and (0, 3). Radius 3 gives -1 with (0, 2) and (0, 3), and their difference
    // lifts the circle by 1.
    return {Rounded(nearness.Distance - reach), Rounded(from - nearness.Away * reach),
            Rounded(from - nearness.Away * nearness.Distance)};
}

}
