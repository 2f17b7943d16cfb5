#pragma once

#include "engine/render/frame/culling.h"

namespace Lib::Engine
{

class RenderTexture;

// With 4 samples, without features and shadow map.
void DrawIntoTexture(const CameraView& view);

// All steps of the active pipeline for the cameras of the screen, in their order. They share one picture, which is
// stretched to the screen at the end. Without a camera the screen is cleared.
void DrawOnScreen(std::span<const CameraView> views);

// The same for one of them, with a texture in the screen's place.
void DrawAsOnScreen(const CameraView& view, RenderTexture& screen);

}
