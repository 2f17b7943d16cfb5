#pragma once

#include "engine/describe/forward.h"
#include "engine/physics2d/shape2d.h"
#include "engine/scene/component.h"
#include "engine/scene/scene_node.h"

#include <cstdint>

namespace Lib::Engine
{

enum class ColliderForm3D : std::uint8_t
{
    Box,
    Sphere,
    Capsule
};
void Describe(EnumBuilder<ColliderForm3D>& values);

// The authored outline of a thing in space. No query of the battle finds it: the level's tools make 2D colliders of it,
// and a tap finds capsules.
class SceneCollider3D final : public Component
{
public:
    ColliderForm3D Form = ColliderForm3D::Box;
    Vector3 Centre{0, 0, 0};
    Vector3 Size{1, 1, 1};

    // spheres and capsules
    float Radius = 0.5f;

    // capsules, along the node's y, with both ends
    float Height = 2;

    bool IsTrigger = false;

    static void Describe(TypeBuilder<SceneCollider3D>& type);
};

// What the collider covers on the ground, whose (x, y) is the world's (x, z). Its height, and a lean of its node, don't
// count.
struct GroundShape
{
    Shape2D Shape;
    Pose2D Pose;
};
GroundShape Footprint(const SceneCollider3D& collider);

// The node of the nearest active capsule on a ray without end, if there is one.
Ref<SceneNode> PickCapsule(Vector3 origin, Vector3 direction, std::int32_t mask);

}
