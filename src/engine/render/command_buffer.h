#pragma once

#include "engine/assets/ref.h"
#include "engine/base/color.h"
#include "engine/base/rect.h"
#include "engine/base/vectors.h"
#include "engine/render/material.h"
#include "engine/render/mesh.h"
#include "engine/render/texture.h"

#include <memory>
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

struct SetGlobalTextureCommand
{
    int Property;
    Ref<Texture> Image;
};

struct SetRenderTargetCommand
{
    Ref<Texture> Target;
    RenderLoadAction Load;
};

struct SetViewportCommand
{
    Rect Area;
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
    int SubMesh;
    int Pass;
};

using RenderCommand = std::variant<SetGlobalTextureCommand, SetRenderTargetCommand, SetViewportCommand,
                                   ClearRenderTargetCommand, DrawMeshCommand>;

// Drawing, written down by the program and carried out by the renderer.
struct CommandBuffer
{
    std::vector<RenderCommand> Commands;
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
