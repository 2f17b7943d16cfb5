#pragma once

#include "engine/render/material.h"
#include "engine/render/mesh.h"
#include "engine/render/render_texture.h"

#include <optional>

namespace Lib::Engine
{

// Stands for each pass of a shader in turn, but the one for the shadow map.
inline constexpr int AllPasses = -1;

struct MeshDraw
{
    Mesh& Shape;
    const Material& Surface;
    Matrix4 ToWorld{1};
    int SubMesh = 0;
    int Pass = AllPasses;
    const PropertyBlock* Block = nullptr;
    StateOverride State = {};
};

// Drawing inside the call: outside any camera, in a pass, in an overlay. Without a device these keep their values and
// draw nothing. A camera's matrices serve for the screen and for textures alike: no picture is ever upside down.
namespace DrawNow
{

// None is the screen, and inside a camera its picture. Setting one takes the whole of it as viewport, without scissor.
Ref<RenderTexture> ActiveTarget();
void SetActiveTarget(Ref<RenderTexture> target);

void SetViewport(const PixelArea& area);

// Only this part is drawn and cleared.
void SetScissor(std::optional<PixelArea> area);

// The stencil goes to 0 with the depth.
void Clear(bool depth, bool colors, const Color& background = {});

void SetMatrices(const Matrix4& view, const Matrix4& projection);
void PushMatrices();

// Without a push it is an InvalidOperationError.
void PopMatrices();

// A sub-mesh or pass that doesn't exist is not drawn. Payloads that are on their way are waited for.
void Draw(const MeshDraw& draw);

// Chooses what DrawMesh draws with. False when the material has no such pass, or the device refuses its shader.
bool SetPass(const Material& material, int pass);
void DrawMesh(Mesh& mesh, const Matrix4& toWorld);

// Fills the target, which stays the active one, with the source as "_MainTex". Without a material it is a plain copy.
void Blit(Ref<Texture> source, Ref<RenderTexture> target, const Material* material = nullptr, int pass = AllPasses);

// The colours of a texture that was drawn into. Far cheaper than a blit, since no shader runs.
void Copy(Texture& source, RenderTexture& target);

// It covers the viewport for shaders that take its positions as they are.
Mesh& FullscreenTriangle();

}

}
