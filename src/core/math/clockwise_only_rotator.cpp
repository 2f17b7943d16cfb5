/*
 * Advances an angle by the frame time, writes it to the transform and raises an event on arrival.
 * StartRotation sets the goal and whether the way there crosses 360; each UpdateRotation then
 * takes one step until the goal is met.
 */
#include "core/math/clockwise_only_rotator.h"

#include "core/math/math_extension.h"
#include "core/math/vector_extension.h"
#include "engine/loop/clock.h"

#include <cmath>

namespace Lib::Engine::Mathematics
{

ClockwiseOnlyRotator::ClockwiseOnlyRotator(Transform& target, float rotationSpeed)
    : _target(&target),
      _rotationSpeed(rotationSpeed),
      _currentAngle(target.Euler().y)
{
    MathExtension::ToAngleFrom0To360(_currentAngle);
    _targetAngle = _currentAngle;
}

void ClockwiseOnlyRotator::StartRotation(float targetAngle)
{
    MathExtension::ToAngleFrom0To360(targetAngle);
    _targetAngle = targetAngle;
    // From 350 to 10 the way leads over 360, so the target must not count as passed while the
    // angle is still above it.
    if (!VectorExtension::AreApproximatelyEqual(_currentAngle, _targetAngle))
        _needToMoveOver360 = _currentAngle > _targetAngle;
}

void ClockwiseOnlyRotator::UpdateRotation()
{
    if (IsRotationFinished())
        return;

    bool isThere = Advance();
    auto angles = _target->Euler();
    // Written before the event, so listeners find the transform at its final angle.
    _target->SetEuler({angles.x, _currentAngle, angles.z});
    if (isThere)
        RotationFinished.Raise();
}

bool ClockwiseOnlyRotator::Advance()
{
    _currentAngle += _rotationSpeed * static_cast<float>(Clock::Delta());
    if (_needToMoveOver360)
    {
        if (_currentAngle < 360)
            return false;
        _needToMoveOver360 = false;
        // 360 itself becomes 0, for the way from there is still to go
        _currentAngle = std::fmod(_currentAngle, 360.0f);
    }

    if (_currentAngle < _targetAngle)
        return false;
    // Any overshoot is dropped, and the exact value lets IsRotationFinished compare with ==.
    _currentAngle = _targetAngle;
    return true;
}

}
