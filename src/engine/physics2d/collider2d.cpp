/*
 * Changes a collider and reports each change to its scene. The setters store the new value first
 * and then call Update, which gets the collider itself and so must find it in its new state.
 * Layer, trigger and activity skip the report when nothing changes; shape and pose don't compare.
 */
#include "engine/physics2d/collider2d.h"

#include "engine/base/engine_log.h"
#include "engine/physics2d/collision_scene2d.h"

namespace Lib::Engine
{

Collider2D::Collider2D(CollisionScene2D& scene, std::string name, std::uint64_t creationNumber, SceneNode* node)
    : _scene(scene),
      _name(std::move(name)),
      _creationNumber(creationNumber),
      _node(node)
{}

void Collider2D::SetShape(const Shape2D& shape)
{
    if (!shape.IsFinite())
        return EngineLog::Error("The collider \"{0}\" keeps its shape: a number in the new one isn't finite.", _name);

    _shape = shape;
    _scene.Update(*this);
}

void Collider2D::SetPose(const Pose2D& pose)
{
    if (!IsFinite(pose))
        return EngineLog::Error("The collider \"{0}\" keeps its pose: a number in the new one isn't finite.", _name);

    _pose = pose;
    // Stays set from the first accepted pose on; a refused one doesn't count.
    _hasPose = true;
    _scene.Update(*this);
}

void Collider2D::SetPosition(Vector2 position)
{
    // Works on a copy, so a position that SetPose refuses leaves the old pose untouched.
    Pose2D pose = _pose;
    pose.Position = position;
    SetPose(pose);
}

void Collider2D::SetLayer(int layer)
{
    CheckCollisionLayer(layer);
    if (_layer == layer)
        return;

    _layer = layer;
    _scene.Update(*this);
}

void Collider2D::SetTrigger(bool isTrigger)
{
    if (_isTrigger == isTrigger)
        return;

    _isTrigger = isTrigger;
    _scene.Update(*this);
}

void Collider2D::SetActive(bool isActive)
{
    if (_isActive == isActive)
        return;

    _isActive = isActive;
    _scene.Update(*this);
}

}
