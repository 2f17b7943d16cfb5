#include "battle/movement/character_physics_2d.h"

#include "battle/abilities/contacts/collision_matrix.h"
#include "core/math/vector_extension.h"

#include <glm/trigonometric.hpp>

#include <algorithm>
#include <array>
#include <cmath>

namespace Lib::Engine::Physics
{

using Mathematics::VectorExtension;

namespace
{

constexpr int MOVE_ITERATIONS = 2;
constexpr int GET_OUT_OF_COLLISIONS_ITERATIONS = 4;
constexpr int MAX_COLLISIONS = 10;

// in degrees
float AngleBetween(Vector2 a, Vector2 b)
{
    float lengths = glm::length(a) * glm::length(b);
    if (lengths < 1e-15f)
        return 0;
    return glm::degrees(float(std::acos(double(std::clamp(glm::dot(a, b) / lengths, -1.0f, 1.0f)))));
}

// What remains of a movement along a wall.
Vector2 Slide(Vector2 movement, Vector2 normal, bool keepsLength)
{
    auto along = movement - VectorExtension::ProjectOnNormalized(movement, normal);
    return keepsLength ? VectorExtension::NormalizedOrZero(along) * glm::length(movement) : along;
}

}

CharacterPhysics2D::CharacterPhysics2D(float radius, int layer, Vector2 position, float slidingAngle)
    : Position(position),
      _radius(radius),
      _slidingAngle(slidingAngle),
      _collisionMask(Mechanic::Battle::Impl::Shared::CollisionMatrix::GetCollisionMaskForLayer2D(layer)),
      _desiredPosition(position)
{}

void CharacterPhysics2D::Update(float dt, Vector2 desiredVelocity)
{
    GetOutOfCollisions();
    TranslateWithCollisions(_desiredPosition - Position);
    ApplyVelocity(dt, desiredVelocity);
    _desiredPosition = Position;
}

void CharacterPhysics2D::ApplyVelocity(float dt, Vector2 desiredVelocity)
{
    ActualVelocity = TranslateWithCollisions(desiredVelocity * dt) / dt;
}

void CharacterPhysics2D::Teleport(Vector2 position) { _desiredPosition = Position = position; }

bool CharacterPhysics2D::IsStuck() const
{
    return CircleCastSkinned(Position, _radius, {0, 0}, _collisionMask).has_value();
}

std::optional<Hit2D> CharacterPhysics2D::CircleCastSkinned(Vector2 position, float colliderRadius, Vector2 delta,
                                                           std::int32_t collisionMask)
{
    return CollisionScene2D::Main().CastCircle(
        position, colliderRadius - SKIN, VectorExtension::NormalizedOrZero(delta), glm::length(delta), collisionMask);
}

void CharacterPhysics2D::GetOutOfCollisions()
{
    auto& scene = CollisionScene2D::Main();
    std::array<Collider2D*, MAX_COLLISIONS> collisions;
    for (int i = 0; i < GET_OUT_OF_COLLISIONS_ITERATIONS; i++)
    {
        int count = scene.Overlap(Shape2D::Circle(_radius - SKIN), {.Position = Position}, _collisionMask, collisions);
        if (count == 0)
            return;

        Vector2 wayOut{0, 0};
        for (auto* collider : std::span(collisions).first(std::size_t(count)))
        {
            auto separation = scene.Distance(Position, _radius, *collider);
            if (separation.Distance >= 0)
                continue;
            wayOut += separation.OnCollider - separation.OnCircle;

            // Two walls may push it to and fro between them. Then it leaves sideways.
            if (i >= 2)
                wayOut.y += float(i);
        }
        Position += wayOut;
    }
}

Vector2 CharacterPhysics2D::TranslateWithCollisions(Vector2 delta)
{
    // It stops this far ahead of a wall, so that the next cast doesn't start in touch with it.
    const float gap = 2 * CollisionScene2D::Main().Rules().ContactOffset;

    auto start = Position;
    auto remaining = delta;
    for (int i = 0; i < MOVE_ITERATIONS && glm::length(remaining) >= MINIMUM_TRASLATION; i++)
    {
        auto direction = VectorExtension::NormalizedOrZero(remaining);
        auto hit = CircleCastSkinned(Position, _radius, remaining + gap * direction, _collisionMask);
        if (!hit)
        {
            Position += remaining;
            break;
        }

        float angle = AngleBetween(hit->Normal, -remaining);
        float backOff = (gap + SKIN) / std::abs(float(std::cos(double(glm::radians(angle)))));
        auto safe = std::clamp(hit->Distance - backOff, 0.0f, hit->Distance) * direction;
        Position += safe;
        remaining = Slide(remaining - safe, hit->Normal, angle > 90 - _slidingAngle);
    }
    return Position - start;
}

}
