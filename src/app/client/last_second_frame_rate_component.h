#pragma once

#include "engine/scene/scene_behaviour.h"

#include <vector>

namespace App::Client
{

class LastSecondFrameRateComponent final : public Lib::Engine::SceneBehaviour
{
public:
    float GetFPS() const;

    static void Describe(Lib::Engine::TypeBuilder<LastSecondFrameRateComponent>& type);

private:
    void OnUpdate() override;

    std::vector<float> _frameDurations; // seconds, the oldest first
};

}
