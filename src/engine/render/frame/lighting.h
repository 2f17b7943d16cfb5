#pragma once

#include "engine/render/frame/culling.h"

namespace Lib::Engine
{

// Gives shaders the time, the sun, and the active scene's ambient light and haze.
void SetLightValues();

// Draws a view's shadow map. Shaders take shadows from it for the length of a block.
class ShadowsInUse
{
public:
    // does nothing for a view without shadows
    explicit ShadowsInUse(const CameraView& view);

    // for the warm-up: any texture of the right kind
    ShadowsInUse(LightShadows mode, RenderTexture& map);

    ShadowsInUse(const ShadowsInUse&) = delete;
    ShadowsInUse& operator=(const ShadowsInUse&) = delete;
    ~ShadowsInUse();

    // Frees the map unless the pipeline has one.
    static void DropUnwantedMap();
};

}
