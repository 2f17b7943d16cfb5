/*
 * Records a full-screen draw as a run of commands in a buffer: source texture, target, optional
 * viewport, optional clear, then the triangle.
 */
#include "engine_support/rendering/command_buffer_extensions.h"

#include "engine/render/shader_property.h"

namespace Lib::Engine
{

int CommandBufferExtensions::MAIN_TEX()
{
    // Looked up at the first call and kept for the rest of the run.
    static const int id = ShaderPropertyId("_MainTex");
    return id;
}

Mesh& CommandBufferExtensions::FullscreenTriangle() { return DrawNow::FullscreenTriangle(); }

void CommandBufferExtensions::BlitFullscreenTriangle(CommandBuffer& cmd, TextureName source, TextureName destination,
                                                     Ref<Material> material, int pass, RenderLoadAction loadAction,
                                                     std::optional<Rect> viewport)
{
    auto clears = loadAction == RenderLoadAction::Clear;
    // A viewport forces Load, even for Clear or DontCare, because the pixels around it must
    // survive. Without one, Clear becomes DontCare: the clear command below overwrites the old
    // content anyway.
    auto load = viewport ? RenderLoadAction::Load : clears ? RenderLoadAction::DontCare : loadAction;

    cmd.Commands.push_back(SetGlobalTextureCommand{MAIN_TEX(), source});
    cmd.Commands.push_back(SetRenderTargetCommand{destination, load});
    if (viewport)
        cmd.Commands.push_back(SetViewportCommand{*viewport});
    if (clears)
        cmd.Commands.push_back(ClearRenderTargetCommand{true, true, Color()});
    cmd.Commands.push_back(DrawMeshCommand{&FullscreenTriangle(), Matrix4(1), material, 0, pass});
}

}
