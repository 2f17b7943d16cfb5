/*
 * Turns the phone's rotation between frames into a small tilt of the node. Each update adds the
 * latest turn to a target tilt, limits it, lets it spring back to zero and moves the shown tilt
 * after it. OnStarted records the node's and the device's rotations, from which the updates go on.
 */
#include "ui/effects/camera_parallax.h"

#include "core/math/smooth_lerp.h"
#include "engine/describe/type_builder.h"
#include "engine/device/gyroscope.h"
#include "engine/loop/clock.h"
#include "engine/scene/transform.h"

#include <glm/gtc/quaternion.hpp>

namespace Lib::Engine::UI
{

using Mathematics::SmoothLerp;

// left-handed
static Quaternion DeviceRotation()
{
    // Flipping w and z gives the same rotation as flipping x and y, since q and -q are equal as
    // rotations; either mirrors the z axis.
    const auto& attitude = Gyroscope::Attitude;
    return {-attitude.w, attitude.x, attitude.y, -attitude.z};
}

// 350 becomes -10, so a slight turn back is not taken for nearly a full circle.
static float SignedAngle(float degrees) { return degrees > 180 ? degrees - 360 : degrees; }

// The count is shared by all instances: the gyroscope stays on until the last enabled one is
// disabled.
void CameraParallax::OnEnabled() { Gyroscope::IsEnabled = ++_gyroRefCounter > 0; }
void CameraParallax::OnDisabled() { Gyroscope::IsEnabled = --_gyroRefCounter > 0; }

void CameraParallax::OnStarted()
{
    _initialRotation = GetTransform().LocalRotation();
    _prevRotation = DeviceRotation();
}

void CameraParallax::OnUpdate()
{
    const auto rotation = DeviceRotation();
    const auto turn = ToEuler(inverse(std::exchange(_prevRotation, rotation)) * rotation);
    _targetEulerDelta += Sensitivity * Vector2(SignedAngle(turn.x), SignedAngle(turn.y));
    // A tilt of (3, 4) has length 5, so a limit of 2 scales it to (1.2, 1.6) and keeps its
    // direction. The second test avoids a division by zero if the limit is negative.
    if (const float angle = length(_targetEulerDelta); angle > AngleLimit && angle > 0)
        _targetEulerDelta *= AngleLimit / angle;

    const auto seconds = static_cast<float>(Clock::Delta());
    // A Smoothness of 0.3 gives a rate of about 3.3. At 0 the quotient is infinite and the upper
    // bound applies.
    const float rate = std::min(1 / Smoothness, SmoothLerp::EMULATED_FPS);
    _targetEulerDelta = SmoothLerp::Lerp(_targetEulerDelta, Vector2(0), SpringPower, seconds);
    _currentEulerDelta = SmoothLerp::Lerp(_currentEulerDelta, _targetEulerDelta, rate, seconds);
    GetTransform().SetLocalRotation(_initialRotation * FromEuler(Vector3(_currentEulerDelta, 0)));
}

void CameraParallax::Describe(TypeBuilder<CameraParallax>& type)
{
    type.Define<SceneBehaviour>({FIELD(AngleLimit), FIELD(Sensitivity), FIELD(SpringPower), FIELD(Smoothness)});
}

}
