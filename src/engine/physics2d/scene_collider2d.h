#pragma once

#include "engine/describe/forward.h"
#include "engine/physics2d/collision_scene2d.h"
#include "engine/scene/component.h"

#include <cstdint>

namespace Lib::Engine
{

enum class ColliderForm : std::uint8_t
{
    Box,
    Circle
};
void Describe(EnumBuilder<ColliderForm>& values);

// A part of the level: a box or circle in the main collision scene that follows its node. It stands at the node's world
// x and y, turned like it about z, in its scale and on its layer, and is found while node and component are on.
//
// The colliders of a scene get their creation numbers together, inactive ones included, in the order of the hierarchy:
// so client and server agree on what comes first.
class SceneCollider2D final : public Component
{
public:
    ~SceneCollider2D() override;

    ColliderForm Form() const { return _form; }
    Vector2 Size() const { return _size; }
    float Radius() const { return _radius; }
    Vector2 Offset() const { return _offset; }
    void SetBox(Vector2 size, Vector2 offset = {0, 0});
    void SetCircle(float radius, Vector2 offset = {0, 0});

    // no query finds a trigger
    void SetTrigger(bool isTrigger);

    // Moves the node; queries see it in any case.
    void SetPosition(Vector2 position);

    // what queries return; none before the scene is active
    Collider2D* Collider() const { return _collider; }

    static void Describe(TypeBuilder<SceneCollider2D>& type);

private:
    friend class CollisionScene2D;

    void OnSwitched(bool isOn) override;
    void OnNodeChanged() override;

    void MakeCollider();
    void UpdateShape();

    // takes the state of the node
    void FollowNow();

    ColliderForm _form = ColliderForm::Box;
    Vector2 _size{1, 1};
    float _radius = 0.5f;
    Vector2 _offset{0, 0};
    bool _isTrigger = false;

    Collider2D* _collider = nullptr;
    bool _isChanged = false;
};

// Changes whenever a SceneCollider2D on these layers is added, removed, reshaped or moved, and tells whether what was
// computed from the level still fits it. Triggers count, and so does the order of the hierarchy.
std::int32_t HashSceneColliders(std::int32_t mask);

}
