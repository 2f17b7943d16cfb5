#pragma once

#include "engine/assets/ref.h"
#include "engine/base/event_list.h"
#include "engine/scene/transform.h"

namespace Lib::Engine::Mathematics
{

// Turns a model about the vertical axis towards an angle, always the same way round. All angles are degrees.
class ClockwiseOnlyRotator
{
public:
    // The speed is per second.
    ClockwiseOnlyRotator(Transform& target, float rotationSpeed);

    EventList<> RotationFinished;

    void StartRotation(float targetAngle);

    // once per frame
    void UpdateRotation();

    bool IsRotationFinished() const { return _currentAngle == _targetAngle && !_needToMoveOver360; }

private:
    // Moves on by one frame. Whether the target angle is reached now.
    bool Advance();

    Ref<Transform> _target;
    float _rotationSpeed;
    float _currentAngle;
    float _targetAngle;
    bool _needToMoveOver360 = false;
};

}
