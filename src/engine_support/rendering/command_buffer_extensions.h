#pragma once

#include "engine/render/command_buffer.h"

#include <optional>

namespace Lib::Engine
{

struct CommandBufferExtensions
{
    // the texture that full-screen effects read
    static int MAIN_TEX();

    // One triangle that covers the whole screen, the same for all effects.
    static Mesh& FullscreenTriangle();

    // Draws the source through a pass of the material over the destination, or over the viewport in it, whose
    // surroundings are kept. The target is cleared to transparent black for the load action Clear only.
    static void BlitFullscreenTriangle(CommandBuffer& cmd, TextureName source, TextureName destination,
                                       Ref<Material> material, int pass, RenderLoadAction loadAction,
                                       std::optional<Rect> viewport = {});
};

}
