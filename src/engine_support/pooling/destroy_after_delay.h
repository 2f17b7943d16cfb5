#pragma once

#include "engine/scene/scene_behaviour.h"

namespace Lib::Engine::Pooling
{

// Gives its object back, or destroys it, some time after each time it was switched on.
class DestroyAfterDelay : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<DestroyAfterDelay>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override;
    Fiber ReturnAfterDelay();

    float _delay = 1;
    FiberHandle _destroyRoutine;
};

}
