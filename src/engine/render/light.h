#pragma once

#include "engine/base/color.h"
#include "engine/scene/component.h"

namespace Lib::Engine
{

enum class LightShadows
{
    None,
    Hard,
    Soft
};

void Describe(EnumBuilder<LightShadows>& values);

// The sun: it shines along its node's forward. Of those that are on, the brightest counts.
class Light : public Component
{
public:
    Engine::Color Color = Engine::Color::White();
    float Intensity = 1;
    LightShadows Shadows = LightShadows::None; // the pipeline may allow less

    ~Light() override;

    // none when no light is on
    static Light* Brightest();

    static void Describe(TypeBuilder<Light>& type);

private:
    void OnSwitched(bool isOn) override;
};

}
