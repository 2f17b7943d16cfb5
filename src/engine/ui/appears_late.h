#pragma once

#include "engine/scene/scene_behaviour.h"

namespace Lib::Engine
{

// Keeps its node's canvas group clear for a while after each enabling, so that a short wait shows no spinner.
class AppearsLate final : public SceneBehaviour
{
public:
    float Seconds = 0.3f;

    static void Describe(TypeBuilder<AppearsLate>& type);

private:
    void OnEnabled() override;
    void OnUpdate() override;

    double _enabledAt = 0;
};

}
