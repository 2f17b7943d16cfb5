#pragma once

#include "engine/base/vectors.h"
#include "engine/scene/component.h"

namespace Lib::Engine
{

// A component on a virtual camera's node that has the last word on its position.
class ICameraExtension
{
public:
    virtual ~ICameraExtension() = default;

    // In each update, after following. The next update goes on from where the following ended, not from this.
    virtual void AfterBody(Vector3& position) = 0;
};

// Where a camera wants to be: at an offset from its target, a little late. A CameraRig puts a real camera there.
class VirtualCamera : public Component
{
public:
    Ref<Transform> Target;
    Vector3 Offset{0, 0, 0}; // along the world's axes

    // Seconds after which 1 % of a distance is left, at any frame rate.
    float Damping = 0;

    // Set to false for a cut: the next update jumps to the target.
    bool IsPreviousStateValid = false;

    // Where the camera that is at `position` stands some seconds later. Without a target it stays.
    Vector3 Advance(Vector3 position, float seconds);

    static void Describe(TypeBuilder<VirtualCamera>& type);

private:
    Vector3 _body{0, 0, 0};
};

}
