#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/describe/forward.h"

#include <cstdint>

namespace Lib::Engine::ECS
{

class EntityManager;

}

namespace Mechanic::Battle::Impl::Shared::Component::Space
{

// What a child takes over from a living parent.
enum class FollowParentModes : std::int32_t
{
    Nothing = 0,
    PositionAndRotation = 1,
    Position = 2,
};

void Describe(Lib::Engine::EnumBuilder<FollowParentModes>& values);

// Where an entity stands on the battle plane, and whom it follows. Rotations are radians, measured from +y
// towards +x. Clients receive the pose in the world only.
//
// The pose in the world of a root may be written directly. That of a child follows from its local pose, unless its
// mode is Nothing; UpdateTransformSystem sees to it once per tick.
struct TransformComponent
{
    Vector2 Position;
    float Rotation;
    // the pose must be computed anew in this tick
    bool IsDirty;
    // the running pass has been here
    bool IsProcessed;
    Entity Parent;
    FollowParentModes InheritMode;
    // relative to the parent; for a root the same as in the world
    Vector2 _localPosition;
    float _localRotation;

    TransformComponent() = default;
    // a root
    TransformComponent(Vector2 localPosition, float localRotation);
    // a child, which starts at its place beside the parent whatever the mode
    TransformComponent(Vector2 localPosition, float localRotation, const TransformComponent& parentTransform,
                       Entity parentEntity, FollowParentModes inheritMode);

    static TransformComponent CreateChild(Vector2 localPosition, float localRotation, const TransformComponent& parent,
                                          Entity parentEntity, FollowParentModes inheritMode)
    {
        return {localPosition, localRotation, parent, parentEntity, inheritMode};
    }
    // at the parent's own pose
    static TransformComponent CreateChild(const TransformComponent& parent, Entity parentEntity,
                                          FollowParentModes inheritMode)
    {
        return {{0, 0}, 0, parent, parentEntity, inheritMode};
    }
    // a root at the same pose
    static TransformComponent CreateCopy(const TransformComponent& parent)
    {
        return {parent.Position, parent.Rotation};
    }

    // A root moves at once, a child in the next pass.
    Vector2 LocalPosition() const { return _localPosition; }
    void SetLocalPosition(Vector2 localPosition);
    float LocalRotation() const { return _localRotation; }
    void SetLocalRotation(float localRotation);

    // Moves it at once and keeps it there, beside the parent if it has one.
    void SetWorldPosition(const ECS::EntityManager& entityManager, Vector2 worldPosition);

    // Turns it at once, so that it looks along the direction. Zero is none.
    void Face(const ECS::EntityManager& entityManager, Vector2 direction);

    // Computes the pose in the world from the parent's present one, for those who need it before the next pass.
    void ActualizeTransform(const ECS::EntityManager& entityManager);
    // the same where the parent is known to be this one
    void Follow(const TransformComponent& parent);

    // Lets go of the parent and stays where it is in the world.
    void BecomeRoot();

    void Serialize(INetworkStream& stream)
    {
        stream.Process(Position.x, CastType::Int, 100);
        stream.Process(Position.y, CastType::Int, 100);
        stream.Process(Rotation, CastType::Int, 100);
    }
};

// Loot that lies on an authored spawn point of the scene.
struct TagWorldPositionId
{
    void Serialize(INetworkStream&) {}
};

}
