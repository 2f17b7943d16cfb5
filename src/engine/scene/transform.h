#pragma once

#include "engine/scene/component.h"
#include "engine/scene/rotation.h"

namespace Lib::Engine
{

struct Pose
{
    Vector3 Position{0, 0, 0};
    Quaternion Rotation{1, 0, 0, 0};
};

// The place of a node, relative to its parent's. Every node has one, as its first component; rotation.h
// tells the axes and angles.
class Transform : public Component
{
public:
    const Vector3& LocalPosition() const { return _position; }
    const Quaternion& LocalRotation() const { return _rotation; }
    const Vector3& LocalScale() const { return _scale; }
    Vector3 LocalEuler() const { return ToEuler(_rotation); }

    void SetLocalPosition(const Vector3& position);
    void SetLocalRotation(const Quaternion& rotation);
    void SetLocalScale(const Vector3& scale);
    void SetLocalEuler(const Vector3& degrees) { SetLocalRotation(FromEuler(degrees)); }

    // in the world
    Vector3 Position() const { return Vector3(ToWorld()[3]); }
    Quaternion Rotation() const;
    Vector3 Euler() const { return ToEuler(Rotation()); }
    Vector3 Scale() const;

    void SetPosition(const Vector3& position);
    void SetRotation(const Quaternion& rotation);
    void SetEuler(const Vector3& degrees) { SetRotation(FromEuler(degrees)); }

    // own axes, in the world
    Vector3 Right() const { return Rotation() * Vector3(1, 0, 0); }
    Vector3 Up() const { return Rotation() * Vector3(0, 1, 0); }
    Vector3 Forward() const { return Rotation() * Vector3(0, 0, 1); }

    const Matrix4& ToWorld() const;
    Matrix4 ToLocal() const;

    Vector3 PointToWorld(const Vector3& point) const { return MovePoint(ToWorld(), point); }
    Vector3 PointToLocal(const Vector3& point) const { return MovePoint(ToLocal(), point); }

    // turned, but neither moved nor scaled
    Vector3 DirectionToWorld(const Vector3& direction) const { return Rotation() * direction; }
    Vector3 DirectionToLocal(const Vector3& direction) const;

    // turns forward towards a point of the world
    void LookAt(const Vector3& point, const Vector3& up = {0, 1, 0});

    // turns about an own axis
    void Turn(const Vector3& axis, float degrees);

    // the place that another one has in its parent
    void CopyPlace(const Transform& other);

    static void Describe(TypeBuilder<Transform>& type);

protected:
    void Moved();

private:
    friend class SceneNode;

    const Transform* Parent() const;

    // Takes the place in a new parent that looks the same in the world.
    void KeepInWorld(const Matrix4& toWorld, const Quaternion& rotation);

    Vector3 _position{0, 0, 0};
    Quaternion _rotation{1, 0, 0, 0};
    Vector3 _scale{1, 1, 1};

    // When this isn't current, nor are those below.
    mutable Matrix4 _toWorld{1};
    mutable bool _isCurrent = false;
};

}
