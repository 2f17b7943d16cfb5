#pragma once

#include "engine/physics2d/scene_collider2d.h"
#include "engine/physics2d/scene_collider3d.h"

#include <vector>

namespace Mechanic::Battle::Impl::Shared
{

// Marks level objects that block ways, shots or sight. The battle runs on the ground, so the level tool replaces their
// 3D colliders by flat ones.
class ZarvikCollider final : public Lib::Engine::Component
{
public:
    // turned about the vertical axis only
    bool HasValidRotation() const;
    // Straightens a node that leans, with a warning.
    void FixRotation();

    // Makes a node with the flat colliders, below the container. Fixes the rotation first. `sourceColliders` are those
    // that it replaces.
    Lib::Engine::SceneNode& Create2DTwin(Lib::Engine::SceneNode& containerObject,
                                         std::vector<Lib::Engine::SceneCollider3D*>& sourceColliders);

    // Logs colliders that can't be replaced.
    void Validate() const;

    // Tells whether what was computed from the level still fits its flat colliders.
    static std::int32_t GetAllCollidersHash(std::int32_t layerMask)
    {
        return Lib::Engine::HashSceneColliders(layerMask);
    }

    static void Describe(Lib::Engine::TypeBuilder<ZarvikCollider>& type);
};

}
