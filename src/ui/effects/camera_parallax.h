#pragma once

#include "engine/base/vectors.h"
#include "engine/scene/scene_behaviour.h"

namespace Lib::Engine::UI
{

// Tilts its node a little when the phone is tilted, and lets it drift back.
class CameraParallax final : public SceneBehaviour
{
public:
    float AngleLimit = 2; // degrees
    float Sensitivity = 1;
    float SpringPower = 3.7f;
    float Smoothness = 0.3f;

    static void Describe(TypeBuilder<CameraParallax>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnStarted() override;
    void OnUpdate() override;

    static inline int _gyroRefCounter = 0;

    Quaternion _prevRotation{1, 0, 0, 0}; // of the device
    Quaternion _initialRotation{1, 0, 0, 0};
    Vector2 _targetEulerDelta{0, 0};
    Vector2 _currentEulerDelta{0, 0};
};

}
