#pragma once

#include "battle/foundation/battle_types.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Component::Space
{

// What a child takes over from a living parent.
enum class FollowParentModes : std::int32_t
{
    Nothing = 0,
    PositionAndRotation = 1,
    Position = 2,
};

// Where an entity stands on the battle plane, and whom it follows. Rotations are radians, measured from +y
// towards +x. Clients receive the pose in the world only.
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
