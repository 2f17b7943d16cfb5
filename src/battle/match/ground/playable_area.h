#pragma once

#include "engine/physics2d/scene_collider3d.h"

#include <vector>

namespace Lib::Engine::Pathfinding
{

// Walls off all of the map outside a rectangle around its node. The level tool lays the four walls out; in a battle
// they are obstacles like any other.
class PlayableArea final : public Component
{
public:
    // along x and z
    Vector2 Size() const { return _size; }
    void SetSize(Vector2 size) { _size = size; }

    // Makes the walls where they are missing, and fits them to position and size if these have changed.
    void LayOut();

    static void Describe(TypeBuilder<PlayableArea>& type);

private:
    bool NeedToRecreateColliders() const;
    void EnsureColliders();
    Ref<SceneCollider3D> CreateBoxCollider();

    Vector2 _size{0, 0};
    Vector3 _previousPosition{0, 0, 0};
    Vector2 _previousSize{0, 0};
    // down, top, left, right
    std::vector<Ref<SceneCollider3D>> _colliders;
};

}
