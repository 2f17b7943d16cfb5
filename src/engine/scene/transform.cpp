#include "engine/scene/transform.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_node.h"

#include <glm/gtc/quaternion.hpp>

namespace Lib::Engine
{

namespace
{

// How far a matrix stretches along the axes of a rotation.
Vector3 ScaleAlong(const Quaternion& rotation, const Matrix4& matrix)
{
    auto back = glm::conjugate(rotation);
    return {
        (back * Vector3(matrix[0])).x,
        (back * Vector3(matrix[1])).y,
        (back * Vector3(matrix[2])).z,
    };
}

}

const Transform* Transform::Parent() const
{
    auto* parent = Node()._parent;
    return parent ? &parent->GetTransform() : nullptr;
}

void Transform::SetLocalPosition(const Vector3& position)
{
    _position = position;
    Moved();
    if (auto* rect = AsRect(*this))
        rect->FollowLocalPosition();
}

void Transform::SetLocalRotation(const Quaternion& rotation)
{
    _rotation = Normalized(rotation);
    Moved();
}

void Transform::SetLocalScale(const Vector3& scale)
{
    _scale = scale;
    Moved();
}

void Transform::CopyPlace(const Transform& other)
{
    _rotation = other._rotation;
    _scale = other._scale;
    SetLocalPosition(other._position);

    // a rectangle's counts from where it hangs
    if (auto *rect = AsRect(*this), *model = FindRect(other.Node()); rect && model)
        rect->SetAnchoredPosition(model->AnchoredPosition());
}

void Transform::Moved()
{
    if (!_isCurrent)
        return;
    _isCurrent = false;
    Node().TellFollowers();
    for (auto& child : Node().Children())
        child->GetTransform().Moved();
}

const Matrix4& Transform::ToWorld() const
{
    if (!_isCurrent)
    {
        auto local = PoseMatrix(_position, _rotation, _scale);
        auto* parent = Parent();
        _toWorld = parent ? Joined(parent->ToWorld(), local) : local;
        _isCurrent = true;
    }
    return _toWorld;
}

Matrix4 Transform::ToLocal() const
{
    auto local = InversePoseMatrix(_position, _rotation, _scale);
    auto* parent = Parent();
    return parent ? Joined(local, parent->ToLocal()) : local;
}

Quaternion Transform::Rotation() const
{
    auto* parent = Parent();
    return parent ? parent->Rotation() * _rotation : _rotation;
}

Vector3 Transform::Scale() const { return ScaleAlong(Rotation(), ToWorld()); }

void Transform::SetPosition(const Vector3& position)
{
    auto* parent = Parent();
    SetLocalPosition(parent ? parent->PointToLocal(position) : position);
}

void Transform::SetRotation(const Quaternion& rotation)
{
    auto* parent = Parent();
    SetLocalRotation(parent ? glm::conjugate(parent->Rotation()) * rotation : rotation);
}

Vector3 Transform::DirectionToLocal(const Vector3& direction) const { return glm::conjugate(Rotation()) * direction; }

void Transform::LookAt(const Vector3& point, const Vector3& up)
{
    auto direction = point - Position();
    if (direction != Vector3(0, 0, 0))
        SetRotation(LookRotation(direction, up));
}

void Transform::Turn(const Vector3& axis, float degrees) { SetLocalRotation(_rotation * FromAxis(degrees, axis)); }

void Transform::KeepInWorld(const Matrix4& toWorld, const Quaternion& rotation)
{
    auto* parent = Parent();
    auto local = parent ? Joined(parent->ToLocal(), toWorld) : toWorld;
    _rotation = Normalized(parent ? glm::conjugate(parent->Rotation()) * rotation : rotation);
    _scale = ScaleAlong(_rotation, local);
    SetLocalPosition(Vector3(local[3]));
}

// A tree's file and a copy treat the place as part of the node.
void Transform::Describe(TypeBuilder<Transform>& type)
{
    type.Define<Component>({
        PROPERTY(LocalPosition),
        PROPERTY(LocalEuler),
        PROPERTY(LocalScale),
        PROPERTY(Position),
        PROPERTY(Euler),
    });
}

}
