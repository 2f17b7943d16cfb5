/*
 * Makes two things of authored 3D colliders: outlines on the ground, and the node of the capsule
 * that a ray meets first. Footprint needs only the collider's fields and its node's transform.
 * PickCapsule brings each capsule on the wanted layers into the world with InWorld, and DistanceTo
 * takes the nearest hit on its two round ends and its side.
 */
#include "engine/physics2d/scene_collider3d.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/scene_search.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

namespace Lib::Engine
{

namespace
{

// Being infinite, it loses every minimum and every less-than comparison, so a miss needs no case
// of its own.
constexpr float Missed = std::numeric_limits<float>::infinity();

struct Capsule
{
    Vector3 Low, High; // the centres of its round ends
    float Radius;
};

// With radius 0.5, height 2 and scale 1, half is 2 / 2 - 0.5 = 0.5: the round ends have their
// centres 0.5 above and below the middle.
Capsule InWorld(const SceneCollider3D& collider)
{
    auto& transform = collider.GetTransform();
    Vector3 scale = glm::abs(transform.Scale());
    // The larger of the two scales keeps the cross-section round. A negative radius counts as 0.
    float radius = std::max(collider.Radius, 0.0f) * std::max(scale.x, scale.z);

    // one that is lower than wide is a sphere
    float half = std::max(collider.Height * scale.y / 2 - radius, 0.0f);
    Vector3 centre = transform.PointToWorld(collider.Centre);
    Vector3 up = transform.Up() * half;
    return {centre - up, centre + up, radius};
}

// How far along the ray a squared distance, given as a t² + 2 b t + c, first becomes 0.
float FirstRoot(float a, float b, float c)
{
    // The linear term is 2 b, so the factors 2 and 4 of the usual formula cancel. A ray that
    // starts 5 before the centre of a sphere of radius 1 has a = 1, b = -5, c = 24: the root is 1
    // and the distance 4.
    float root = b * b - a * c;
    return a <= 0 || root < 0 ? Missed : (-b - std::sqrt(root)) / a;
}

// The direction must be a unit vector, as a is fixed at 1. A sphere behind the origin, or around
// it, is missed.
float DistanceToSphere(Vector3 origin, Vector3 direction, Vector3 centre, float radius)
{
    Vector3 way = origin - centre;
    float distance = FirstRoot(1, glm::dot(way, direction), glm::dot(way, way) - radius * radius);
    return distance < 0 ? Missed : distance;
}

float DistanceTo(Vector3 origin, Vector3 direction, const Capsule& capsule)
{
    float nearest = std::min(DistanceToSphere(origin, direction, capsule.Low, capsule.Radius),
                             DistanceToSphere(origin, direction, capsule.High, capsule.Radius));

    // the side: as a sphere, but seen along the axis
    Vector3 axis = capsule.High - capsule.Low;
    float length = glm::length(axis);
    // Both ends coincide, so there is no side, and no axis to divide by.
    if (length <= 0)
        return nearest;

    axis /= length;
    Vector3 way = origin - capsule.Low;
    // Without their parts along the axis, the way and the direction leave a circle to be hit in a
    // plane. A ray parallel to the axis has a = 0 there and can only meet the ends.
    Vector3 flatWay = way - axis * glm::dot(way, axis);
    Vector3 flatDirection = direction - axis * glm::dot(direction, axis);
    float distance = FirstRoot(glm::dot(flatDirection, flatDirection), glm::dot(flatWay, flatDirection),
                               glm::dot(flatWay, flatWay) - capsule.Radius * capsule.Radius);
    // After a miss this is infinite or not a number, and the comparisons below then fail, which
    // leaves the round ends.
    float height = glm::dot(way + direction * distance, axis);
    return distance >= 0 && height >= 0 && height <= length ? std::min(nearest, distance) : nearest;
}

}

void Describe(EnumBuilder<ColliderForm3D>& values) { values.Define({VALUE(Box), VALUE(Sphere), VALUE(Capsule)}); }

void SceneCollider3D::Describe(TypeBuilder<SceneCollider3D>& type)
{
    type.Define<Component>({
        FIELD(Form),
        FIELD(Centre),
        FIELD(Size),
        FIELD(Radius),
        FIELD(Height),
        FIELD(IsTrigger),
    });
}

GroundShape Footprint(const SceneCollider3D& collider)
{
    auto& transform = collider.GetTransform();
    Vector3 position = transform.Position(), scale = transform.Scale();

    // a positive yaw turns clockwise, seen from above
    GroundShape ground;
    ground.Pose = {.Position = {position.x, position.z},
                   .Rotation = transform.Euler().y * std::numbers::pi_v<float> / 180,
                   .Scale = {scale.x, scale.z}};

    Vector2 offset(collider.Centre.x, collider.Centre.z);
    Vector3 size = glm::abs(scale);
    // A circle's radius is later scaled by this same larger side.
    float width = std::max(size.x, size.z);
    switch (collider.Form)
    {
    case ColliderForm3D::Box:
        ground.Shape = Shape2D::Box({collider.Size.x, collider.Size.z}, offset);
        break;
    // Dividing by width undoes that later scaling: scale (1, 3, 2) gives a factor of 3 / 2, and
    // times 2 the radius grows by 3. With width 0 the shape stays void.
    case ColliderForm3D::Sphere:
        // a sphere also grows with its height
        if (width > 0)
            ground.Shape = Shape2D::Circle(collider.Radius * std::max(width, size.y) / width, offset);
        break;
    case ColliderForm3D::Capsule:
        ground.Shape = Shape2D::Circle(collider.Radius, offset);
        break;
    }
    return ground;
}

Ref<SceneNode> PickCapsule(Vector3 origin, Vector3 direction, std::int32_t mask)
{
    float length = glm::length(direction);
    // Written as a negation so that a length that is not a number is refused too.
    if (!(length > 0) || !std::isfinite(length))
        return {};

    std::vector<SceneCollider3D*> colliders;
    FindAll(colliders);
    Ref<SceneNode> picked;
    float nearest = Missed;
    for (auto* collider : colliders)
    {
        if (collider->Form != ColliderForm3D::Capsule || !collider->IsOn() ||
            (mask >> collider->Node().Layer() & 1) == 0)
            continue;

        float distance = DistanceTo(origin, direction / length, InWorld(*collider));
        // Of two capsules at the same distance, the one found first stays.
        if (distance < nearest)
        {
            nearest = distance;
            picked = &collider->Node();
        }
    }
    return picked;
}

}
