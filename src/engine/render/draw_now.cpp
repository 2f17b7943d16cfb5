/*
 * Carries out single draws, clears and blits at the current DrawPlace, which holds target,
 * viewport, scissor and matrices. The setters change that place, and a draw binds it just before
 * the geometry goes out. Draw picks the passes, DrawPass gathers program, values and state for one
 * of them, and DrawWith sends it. DrawMesh and Blit end in Draw as well, while Copy goes from
 * surface to surface without a shader.
 */
#include "engine/render/draw_now.h"

#include "engine/base/engine_log.h"
#include "engine/base/error.h"
#include "engine/render/engine_values.h"
#include "engine/render/frame/draw_place.h"
#include "engine/render/frame/engine_material.h"
#include "engine/render/frame/profiling.h"
#include "engine/render/gl/context.h"
#include "engine/render/gl/geometry.h"
#include "engine/render/gl/program.h"
#include "engine/render/gl/surface.h"
#include "engine/render/render_pipeline.h"
#include "engine/render/render_statistics.h"

#include <glm/geometric.hpp>

#include <algorithm>

namespace Lib::Engine
{

namespace
{

struct Matrices
{
    Matrix4 View;
    Matrix4 Projection;
};

// A stack, so pushes may be nested: the last pair pushed is the first to come back.
std::vector<Matrices> pushedMatrices;
// Set by SetPass and read by DrawMesh. It stays chosen between calls until SetPass runs again.
Ref<const Material> chosenMaterial;
int chosenPass = 0;

bool IsMirrored(const Matrix4& toWorld)
{
    // This is the determinant of the upper 3 by 3 part. Below zero the matrix turns the winding of
    // triangles round: a scale of (-1, 1, 1) gives -1, but (-1, -1, 1) gives 1 and is no mirror.
    return glm::dot(Vector3(toWorld[0]), glm::cross(Vector3(toWorld[1]), Vector3(toWorld[2]))) < 0;
}

RenderState StateOf(const ShaderPass& pass, const ValueSources& values)
{
    auto valueOf = [&](const std::string& property) { return values.Find(ShaderPropertyId(property)).Whole; };
    // A copy, since the pass is shared by all materials of the shader. Only the parts for which
    // the pass names a property are replaced by values.
    auto state = pass.State;
    if (!pass.SourceProperty.empty())
        state.Source = static_cast<BlendFactor>(valueOf(pass.SourceProperty));
    if (!pass.TargetProperty.empty())
        state.Target = static_cast<BlendFactor>(valueOf(pass.TargetProperty));
    if (!pass.WritesProperty.empty())
        state.Depth.Writes = valueOf(pass.WritesProperty) != 0;
    return state;
}

const SubMesh& WholePart(const MeshDraw& draw) { return draw.Shape.SubMeshes()[draw.SubMesh]; }

const SubMesh& PartFor(const ShaderPass& pass, const MeshDraw& draw)
{
    auto& silhouette = draw.Shape.Silhouette();
    if (!silhouette)
        return WholePart(draw);
    // Passes that need no more than the outline draw the silhouette, if the mesh has one: shadow,
    // silhouette, and those that the active pipeline lists as rough.
    const bool showsOutline = pass.Name == Shader::ShadowPass || pass.Name == Shader::SilhouettePass ||
                              std::ranges::count(RenderPipelineAsset::ActiveOrDefault().RoughPasses, pass.Name) > 0;
    return showsOutline ? *silhouette : WholePart(draw);
}

void DrawWith(const Gl::Program& program, RenderState state, const ValueSources& values, const MeshDraw& draw,
              const Gl::Geometry& geometry, const SubMesh& part)
{
    // first the values: a texture that has to be brought or resolved binds other targets
    program.Use(values, draw.ToWorld, geometry.HasColors());
    if (!DrawPlace::Current().Bind())
        return;

    // What the draw itself asks for wins over the pass, each part on its own: a draw that sets
    // only Stencil keeps the pass's depth and colour mask.
    state.Depth = draw.State.Depth.value_or(state.Depth);
    state.Stencil = draw.State.Stencil.value_or(state.Stencil);
    state.ColorMask = draw.State.ColorMask.value_or(state.ColorMask);
    Gl::SetState(state, IsMirrored(draw.ToWorld));

    geometry.Draw(part);
    // Three indices make a triangle, so a part of 36 counts as 12.
    Profiling::CountDraw(part.Count / 3);
    // Told by the mesh's address, so another mesh of the same shape isn't counted.
    if (&draw.Shape == &DrawNow::FullscreenTriangle())
        ++CurrentRenderStatistics().FullscreenPasses;
}

void DrawInMagenta(const MeshDraw& draw, const Gl::Geometry& geometry)
{
    // Only the global values are given and the state is the default one, so nothing here depends
    // on a usable shader of the material.
    DrawWith(Gl::Program::Magenta(), {}, {{&GlobalShaderValues()}}, draw, geometry, WholePart(draw));
}

void DrawPass(Shader& shader, int pass, const MeshDraw& draw, const Gl::Geometry& geometry)
{
    auto* program = shader.OnDevice(pass, draw.Surface.Keywords());
    if (!program)
        return DrawInMagenta(draw, geometry);
    // Ordered from the most particular to the most general: this draw, its material, the globals,
    // the shader's defaults.
    const ValueSources values{{draw.Block, &draw.Surface, &GlobalShaderValues(), &shader.Defaults()}};
    auto& head = shader.Head().Passes[pass];
    DrawWith(*program, StateOf(head, values), values, draw, geometry, PartFor(head, draw));
}

}

Ref<RenderTexture> DrawNow::ActiveTarget() { return DrawPlace::Current().Target; }

void DrawNow::SetActiveTarget(Ref<RenderTexture> target)
{
    auto& place = DrawPlace::Current();
    place.Target = target;
    place.Viewport = place.Scissor = std::nullopt;
}

void DrawNow::SetViewport(const PixelArea& area) { DrawPlace::Current().Viewport = area; }

void DrawNow::SetScissor(std::optional<PixelArea> area) { DrawPlace::Current().Scissor = area; }

void DrawNow::Clear(bool depth, bool colors, const Color& background)
{
    if (Gl::IsOpen() && DrawPlace::Current().Bind())
        Gl::Clear(depth, colors, background);
}

void DrawNow::SetMatrices(const Matrix4& view, const Matrix4& projection)
{
    // Unlike the setters above, this changes a copy and installs it as a whole.
    auto place = DrawPlace::Current();
    place.View = view;
    place.Projection = projection;
    place.Install();
}

void DrawNow::PushMatrices() { pushedMatrices.push_back({DrawPlace::Current().View, DrawPlace::Current().Projection}); }

void DrawNow::PopMatrices()
{
    if (pushedMatrices.empty())
        throw InvalidOperationError("No matrices have been pushed.");
    // SetMatrices takes references into the last entry, so the entry may be removed only
    // afterwards.
    SetMatrices(pushedMatrices.back().View, pushedMatrices.back().Projection);
    pushedMatrices.pop_back();
}

void DrawNow::Draw(const MeshDraw& draw)
{
    auto* geometry = Gl::IsOpen() ? draw.Shape.OnDevice() : nullptr;
    if (!geometry || draw.SubMesh < 0 || draw.SubMesh >= std::ssize(draw.Shape.SubMeshes()))
        return;

    auto* shader = draw.Surface.GetShader().Get();
    if (!shader)
    {
        if (draw.Surface.ShouldReportMissingShader())
            EngineLog::Error("The material {0} has no shader.", draw.Surface.Name());
        return DrawInMagenta(draw, *geometry);
    }

    // With AllPasses the shadow pass is left out, but its own number still draws it. A number
    // outside the shader's range matches nothing.
    for (int pass = 0; pass < shader->PassCount(); ++pass)
        if (draw.Pass == AllPasses ? shader->Head().Passes[pass].Name != Shader::ShadowPass : pass == draw.Pass)
            DrawPass(*shader, pass, draw, *geometry);
}

bool DrawNow::SetPass(const Material& material, int pass)
{
    auto* shader = material.GetShader().Get();
    // Without a device only the shader's presence and the pass number decide.
    const bool isUsable = shader && pass >= 0 && pass < shader->PassCount() &&
                          (!Gl::IsOpen() || shader->OnDevice(pass, material.Keywords()));
    // A failed choice also drops the earlier one, so DrawMesh then draws nothing instead of using
    // an old material.
    chosenMaterial = isUsable ? &material : nullptr;
    chosenPass = pass;
    return isUsable;
}

void DrawNow::DrawMesh(Mesh& mesh, const Matrix4& toWorld)
{
    if (!chosenMaterial)
        return;
    // Comes before the loop, which reads the number of sub-meshes.
    mesh.BringPayload(true);
    for (int part = 0; part < std::ssize(mesh.SubMeshes()); ++part)
        Draw({.Shape = mesh, .Surface = *chosenMaterial, .ToWorld = toWorld, .SubMesh = part, .Pass = chosenPass});
}

void DrawNow::Blit(Ref<Texture> source, Ref<RenderTexture> target, const Material* material, int pass)
{
    // Set before the device is asked about, so that the active target is the same with and without
    // one.
    SetActiveTarget(target);
    if (!Gl::IsOpen())
        return;

    static EngineMaterial copy("Hidden/BlitCopy");
    static PropertyBlock block;
    // The source goes into a block of this draw's own, so the material, which is const here, is
    // left as it was.
    block.SetTexture(EngineValues().MainTexture, source);
    Draw({.Shape = FullscreenTriangle(), .Surface = material ? *material : copy.Get(), .Pass = pass, .Block = &block});
}

void DrawNow::Copy(Texture& source, RenderTexture& target)
{
    if (auto *from = source.OnDevice(), *to = target.OnDevice(); from && to)
        from->CopyColorsTo(*to);
}

Mesh& DrawNow::FullscreenTriangle()
{
    static const auto triangle = [] {
        MeshData data;
        // One triangle that reaches beyond the viewport: its long side runs from (-1, 3) to (3,
        // -1) through (1, 1), so the square from -1 to 1 lies wholly inside.
        data.Vertices = {{-1, -1, 0}, {-1, 3, 0}, {3, -1, 0}};
        data.Triangles = {0, 1, 2};
        auto mesh = std::make_unique<Mesh>(data);
        mesh->SetName("Fullscreen Triangle");
        return mesh;
    }();
    return *triangle;
}

}
