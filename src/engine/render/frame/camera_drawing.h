#pragma once

#include "engine/render/frame/culling.h"
#include "engine/render/overlay.h"

namespace Lib::Engine
{

class RenderTexture;

// With 4 samples, without features and shadow map.
void DrawIntoTexture(const CameraView& view);

// All steps of the active pipeline for the cameras of the screen, in their order. They share one picture, which is
// stretched to the screen at the end, or left to the overlays. Without a camera the screen is cleared.
CamerasPicture DrawOnScreen(std::span<const CameraView> views);

// The same for one of them, with a texture in the screen's place.
void DrawAsOnScreen(const CameraView& view, RenderTexture& screen);

}
