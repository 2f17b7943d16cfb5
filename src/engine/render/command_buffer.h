#pragma once

#include "engine/base/rect.h"
#include "engine/render/draw_now.h"

#include <concepts>
#include <memory>
#include <string_view>
#include <variant>
#include <vector>

namespace Lib::Engine
{

// What becomes of a target's contents when drawing into it begins. They are kept afterwards.
enum class RenderLoadAction
{
    Load,
    Clear,
    DontCare
};

// A texture itself, or the id of a global or temporary one, which is looked up when the buffer runs. As a target, no
// texture at all is the camera's picture.
struct TextureName
{
    TextureName() = default;
    TextureName(int property) : Property(property) {}

    template <std::derived_from<Texture> T>
    TextureName(Ref<T> image) : Image(image)
    {}

    template <std::derived_from<Texture> T>
    TextureName(T* image) : Image(image)
    {}

    Ref<Texture> Image;
    int Property = -1;
};

// It is the global texture of its id until it is released, at the latest with the frame. Its contents are unknown.
struct GetTemporaryTextureCommand
{
    int Property;
    int Width;
    int Height;
    int DepthBits = 0;
};

struct ReleaseTemporaryTextureCommand
{
    int Property;
};

struct SetGlobalTextureCommand
{
    int Property;
    TextureName Image;
};

// also for a float, which is its x, and for a colour
struct SetGlobalVectorCommand
{
    int Property;
    Vector4 Value;
};

struct SetGlobalMatrixCommand
{
    int Property;
    Matrix4 Value;
};

// with its depth
struct SetRenderTargetCommand
{
    TextureName Target;
    RenderLoadAction Load = RenderLoadAction::Load;
};

struct SetViewportCommand
{
    Rect Area;
};

struct SetMatricesCommand
{
    Matrix4 View;
    Matrix4 Projection;
};

struct ClearRenderTargetCommand
{
    bool Depth;
    bool Colors;
    Color Background;
};

struct DrawMeshCommand
{
    Ref<Mesh> Shape;
    Matrix4 ToWorld;
    Ref<Material> Surface;
    int SubMesh = 0;
    int Pass = AllPasses;
};

// as DrawNow::Blit
struct BlitCommand
{
    TextureName Source;
    TextureName Target;
    Ref<Material> Surface = {};
    int Pass = AllPasses;
};

// What is drawn between the two has a row of its own in the statistics. The name is a literal.
struct BeginProfilingCommand
{
    std::string_view Name;
};

struct EndProfilingCommand
{};

using RenderCommand = std::variant<GetTemporaryTextureCommand, ReleaseTemporaryTextureCommand, SetGlobalTextureCommand,
                                   SetGlobalVectorCommand, SetGlobalMatrixCommand, SetRenderTargetCommand,
                                   SetViewportCommand, SetMatricesCommand, ClearRenderTargetCommand, DrawMeshCommand,
                                   BlitCommand, BeginProfilingCommand, EndProfilingCommand>;

// Drawing, written down by the program and carried out by the renderer.
struct CommandBuffer
{
    std::vector<RenderCommand> Commands;

    // Runs the commands inside the call, with the values that materials have now, and keeps them. A draw whose mesh,
    // material, source or target has been destroyed is skipped.
    void Submit() const;
};

// Keeps the memory of buffers from frame to frame.
class CommandBufferPool
{
public:
    // an empty one
    static std::unique_ptr<CommandBuffer> Take();
    static void Return(std::unique_ptr<CommandBuffer> buffer);
};

}
