#pragma once

#include "engine/render/frame/culling.h"

namespace Lib::Engine
{

// Lays the soft dark discs of a view's renderers on the ground, all in one draw.
void DrawBlobs(const CameraView& view);

}
