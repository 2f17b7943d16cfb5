#pragma once

#include "engine/ui/graphics/image.h"

// Bars that show a value at once, as the fill of an image.

namespace Lib::Engine::UI
{

class BasicProgressBar : public SceneBehaviour
{
public:
    // With a max of 0 it is empty.
    virtual void Set(float current, float max);

    static void Describe(TypeBuilder<BasicProgressBar>& type);

protected:
    Ref<Image> _bar;
};

// Green when full, yellow at half, red when empty.
class ColoredProgressBar final : public BasicProgressBar
{
public:
    void Set(float current, float max) override;

    static void Describe(TypeBuilder<ColoredProgressBar>& type);
};

class RadialProgressBar : public SceneBehaviour
{
public:
    Ref<Image> MainBar;
    Ref<SceneNode> Pointer;            // the glow at the end of the fill
    float PointerThicknessDegrees = 3; // the angle that it covers, up to 10
    bool Invert = false;

    virtual void Init(float value);

    static void Describe(TypeBuilder<RadialProgressBar>& type);
};

}
