#pragma once

#include "engine/physics2d/collider2d.h"
#include "engine/physics2d/collision_grid.h"
#include "engine/physics2d/collision_rules.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace Lib::Engine
{

class SceneCollider2D;

struct Hit2D
{
    Collider2D* Collider = nullptr;

    // unit length, from the collider towards the circle
    Vector2 Normal{0, 0};

    // the way of the circle's centre until it first touches
    float Distance = 0;
};

// Distance is negative in overlap; OnCollider - OnCircle then moves the circle out until it just touches.
struct Separation
{
    float Distance;
    Vector2 OnCircle, OnCollider;
};

// The colliders of the battle plane. Nothing moves by itself here: code asks and is answered at once, on the server
// and in the client's prediction with equal bits.
//
// - Masks have bit n set for layer n. Queries find active colliders of these layers; never triggers or void shapes.
// - Shapes include their edge: touching counts.
// - A direction may have any length. Negative lengths and radii count as 0.
// - Where a buffer is too small, the first results of the documented order are kept.
// - A number that isn't finite finds nothing.
// - An answer depends only on the colliders it may find and on their order of creation.
//
// Queries allocate nothing. Main thread only.
class CollisionScene2D
{
public:
    explicit CollisionScene2D(const CollisionRules& rules = {});
    ~CollisionScene2D();

    CollisionScene2D(const CollisionScene2D&) = delete;
    CollisionScene2D& operator=(const CollisionScene2D&) = delete;

    // the scene of the level and of everything that fights in it
    static CollisionScene2D& Main();

    const CollisionRules& Rules() const { return _rules; }

    // At start-up only: throws an InvalidOperationError when the scene has had colliders.
    void SetRules(const CollisionRules& rules);

    // Throws an OutOfRangeError when `layer` isn't one. Who finds the collider can ask for the node that it stands for;
    // it doesn't follow it.
    Collider2D& Create(const Shape2D& shape, const Pose2D& pose, int layer, std::string name = {},
                       SceneNode* node = nullptr);

    // Queries never see it again. The reference is dead afterwards.
    void Destroy(Collider2D& collider);

    std::size_t Count() const { return _colliders.size(); }

    // Queries see at once what happened to nodes with a SceneCollider2D. Without AutoSync they see it after the next
    // SyncTransforms.
    bool AutoSync = true;
    void SyncTransforms();

    // Is there anything on the way? A ray of length 0 hits nothing; one that starts inside a shape hits it.
    bool CastRay(Vector2 from, Vector2 direction, float length, std::int32_t mask);

    // The first collider that a moving circle touches; of equally near ones the oldest. Length 0 asks for the start
    // only. A start in overlap is a hit at distance 0, unless it is no deeper than the contact offset: then the cast
    // is made with a radius smaller by that offset, so that who leans against a wall can move and shoot along it.
    std::optional<Hit2D> CastCircle(Vector2 from, float radius, Vector2 direction, float length, std::int32_t mask);

    // All of them, by distance, then age. Returns how many were written.
    int CastCircleAll(Vector2 from, float radius, Vector2 direction, float length, std::int32_t mask,
                      std::span<Hit2D> out);

    // What a shape touches, oldest first. Returns how many were written. Circles meet everything, boxes also boxes.
    // A polygon with a box or polygon in its bounds is an ArgumentError.
    int Overlap(const Shape2D& shape, const Pose2D& pose, std::int32_t mask, std::span<Collider2D*> out);

    bool OverlapsAny(Vector2 centre, float radius, std::int32_t mask);

    // rays, casts and overlaps so far
    std::uint64_t QueryCount() const { return _queryCount; }

    // Measures one collider, found by queries or not. A void shape is infinitely far away.
    Separation Distance(Vector2 centre, float radius, const Collider2D& collider);

private:
    friend class Collider2D;
    friend class SceneCollider2D;

    void SyncIfAsked()
    {
        if (AutoSync && !_changedNodes.empty())
            SyncTransforms();
    }

    // after every change of a collider
    void Update(Collider2D& collider);

    CollisionRules _rules;
    std::vector<std::unique_ptr<Collider2D>> _colliders;
    std::uint64_t _nextNumber = 0;
    std::uint64_t _queryCount = 0;
    CollisionGrid _grid;
    PlacedShape _probe;
    std::vector<Ref<SceneCollider2D>> _changedNodes;
};

}
