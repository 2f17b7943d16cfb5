/*
 * Plays recorded drawing back in the order in which it was written down. Submit passes each
 * command to one Runner, whose overload for that type calls DrawNow, the global shader values or
 * the temporary textures. What one command sets, such as the target or a global texture, holds for
 * those after it. A small pool hands cleared buffers out again.
 */
#include "engine/render/command_buffer.h"

#include "engine/base/numbers.h"
#include "engine/render/frame/draw_place.h"
#include "engine/render/frame/profiling.h"
#include "engine/render/frame/temporary_textures.h"

namespace Lib::Engine
{

namespace
{

// An id wins over the image, and is looked up only when the command runs, so it finds what an
// earlier command has set.
Ref<Texture> Find(const TextureName& name)
{
    return name.Property >= 0 ? GlobalShaderValues().GetTexture(name.Property) : name.Image;
}

// Compares the handle, since a destroyed texture also tests as false but still has one. Only a
// name that never had a texture means the camera's picture.
bool IsNothing(const TextureName& name) { return name.Property < 0 && name.Image.Handle() == ObjectHandle(); }

// Runs the commands of one buffer.
class Runner
{
public:
    void operator()(const GetTemporaryTextureCommand& command)
    {
        TemporaryTextures::Get(command.Property, command.Width, command.Height, command.DepthBits);
    }

    void operator()(const ReleaseTemporaryTextureCommand& command) { TemporaryTextures::Release(command.Property); }

    void operator()(const SetGlobalTextureCommand& command)
    {
        // Stores the texture found now, not the id: if that id gets another texture later, this
        // one stays as it is.
        GlobalShaderValues().SetTexture(command.Property, Find(command.Image));
    }

    void operator()(const SetGlobalVectorCommand& command)
    {
        GlobalShaderValues().SetVector(command.Property, command.Value);
    }

    void operator()(const SetGlobalMatrixCommand& command)
    {
        GlobalShaderValues().SetMatrix(command.Property, command.Value);
    }

    void operator()(const SetRenderTargetCommand& command)
    {
        SetTarget(command.Target);
        // Must follow SetTarget, which decides whether there is anything to clear. The other two
        // load actions do nothing here.
        if (command.Load == RenderLoadAction::Clear)
            (*this)(ClearRenderTargetCommand{true, true, {}});
    }

    void operator()(const SetViewportCommand& command)
    {
        auto& area = command.Area;
        DrawNow::SetViewport(
            {RoundTo<int>(area.X), RoundTo<int>(area.Y), RoundTo<int>(area.Width), RoundTo<int>(area.Height)});
    }

    void operator()(const SetMatricesCommand& command) { DrawNow::SetMatrices(command.View, command.Projection); }

    // only the viewport: its surroundings are kept
    void operator()(const ClearRenderTargetCommand& command)
    {
        if (!_hasTarget)
            return;
        // A clear heeds the scissor but not the viewport, so the viewport stands in as scissor for
        // this one clear.
        const KeptDrawPlace kept;
        if (auto viewport = DrawPlace::Current().Viewport)
            DrawNow::SetScissor(viewport);
        DrawNow::Clear(command.Depth, command.Colors, command.Background);
    }

    void operator()(const DrawMeshCommand& command)
    {
        if (_hasTarget && command.Shape && command.Surface)
            DrawNow::Draw({*command.Shape, *command.Surface, command.ToWorld, command.SubMesh, command.Pass});
    }

    void operator()(const BlitCommand& command)
    {
        SetTarget(command.Target);
        const auto source = Find(command.Source);
        // No material at all means a plain copy, while a destroyed one has a handle left and skips
        // the blit.
        const bool isCopy = command.Surface.Handle() == ObjectHandle();
        if (_hasTarget && (source || IsNothing(command.Source)) && (command.Surface || isCopy))
            DrawNow::Blit(source, DrawNow::ActiveTarget(), command.Surface.Get(), command.Pass);
    }

    void operator()(const BeginProfilingCommand& command) { Profiling::Begin(command.Name); }
    void operator()(const EndProfilingCommand&) { Profiling::End(); }

private:
    void SetTarget(const TextureName& name)
    {
        const auto target = Find(name).As<RenderTexture>();
        // If the target is gone, the one before stays active, but clears, meshes and blits are
        // skipped until a command names a usable target.
        _hasTarget = target || IsNothing(name);
        if (_hasTarget)
            DrawNow::SetActiveTarget(target);
    }

    bool _hasTarget = true; // else what is meant for it must not land in the one before
};

std::vector<std::unique_ptr<CommandBuffer>>& Free()
{
    static std::vector<std::unique_ptr<CommandBuffer>> buffers;
    return buffers;
}

}

void CommandBuffer::Submit() const
{
    Runner runner;
    for (auto& command : Commands)
        std::visit(runner, command);
}

std::unique_ptr<CommandBuffer> CommandBufferPool::Take()
{
    if (Free().empty())
        return std::make_unique<CommandBuffer>();
    auto buffer = std::move(Free().back());
    Free().pop_back();
    return buffer;
}

void CommandBufferPool::Return(std::unique_ptr<CommandBuffer> buffer)
{
    // Clearing lets go of what the commands refer to but keeps the vector's capacity for the next
    // user.
    buffer->Commands.clear();
    Free().push_back(std::move(buffer));
}

}
