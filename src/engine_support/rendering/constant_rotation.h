#pragma once

#include "engine/base/vectors.h"
#include "engine/scene/scene_behaviour.h"

namespace Lib::Engine
{

// Turns its node about an own axis.
class ConstantRotation : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<ConstantRotation>& type);

private:
    void OnUpdate() override;

    Vector3 _axis{0, 1, 0};
    float _speed = 1; // degrees per second
};

}
