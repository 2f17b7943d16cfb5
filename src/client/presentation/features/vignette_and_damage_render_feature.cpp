/*
 * Draws the vignette and the damage tint as two meshes over the main camera's picture. Create
 * makes the materials that Execute dereferences, so it has to come first. Execute passes colours
 * and powers to the materials on each run, but rebuilds the meshes only when the screen's size
 * differs from the one they were made for. The power setters therefore act without a rebuild.
 */
#include "client/presentation/features/vignette_and_damage_render_feature.h"

#include "engine/describe/type_builder.h"
#include "engine/render/camera.h"
#include "engine/render/draw_now.h"
#include "engine/render/frame/profiling.h"

#include <algorithm>

namespace App::Client::Battle::Graphics::VignetteAndDamage
{

using namespace Lib::Engine;

void VignetteAndDamageRenderFeature::SetVignettePower(float power)
{
    renderSettings.VignettePower = std::clamp(power, 0.f, 1.f);
    // Testing for exactly 0 is enough after the clamp, which also brings negative powers to 0.
    renderSettings.EnableVignetteMesh = renderSettings.VignettePower != 0;
}

void VignetteAndDamageRenderFeature::SetDamagePower(float power)
{
    renderSettings.DamagePower = std::clamp(power, 0.f, 1.f);
    renderSettings.EnableDamageMesh = renderSettings.DamagePower != 0;
}

void VignetteAndDamageRenderFeature::Create()
{
    // Read here only, so a later change of the setting doesn't move the pass by itself.
    Event = renderSettings.RenderPassEvent;
    _vignetteMaterial = MaterialOf("VertexTwoColorPostShader");
    _damageMaterial = MaterialOf("VertexOneColorPostShader");
}

void VignetteAndDamageRenderFeature::AddRenderPasses(RenderPassQueue& renderer, const RenderingData& data)
{
    if (data.Camera.Name() == "Main Camera")
        renderer.EnqueuePass(*this);
}

void VignetteAndDamageRenderFeature::Execute(const RenderingData& data)
{
    // Both materials need the damage values, because the vignette's mesh carries the damage
    // factors in its red channel.
    for (auto* material : {_vignetteMaterial.get(), _damageMaterial.get()})
    {
        material->SetColor(ShaderPropertyId("_ColorR"), renderSettings.DamageColor);
        material->SetFloat(ShaderPropertyId("_PowerColorR"), renderSettings.DamagePower);
    }
    _vignetteMaterial->SetColor(ShaderPropertyId("_ColorG"), renderSettings.VignetteColor);
    _vignetteMaterial->SetFloat(ShaderPropertyId("_PowerColorG"), renderSettings.VignettePower);

    const Vector2 screenSize(data.Camera.PixelWidth(), data.Camera.PixelHeight());
    const ScreenGrid grid(screenSize, renderSettings.CellSize);
    // The initial size of -1 matches no screen, so the first run makes both meshes before they are
    // drawn below.
    if (std::exchange(_screenSize, screenSize) != screenSize)
        GenerateMeshes(grid);

    const Profiling::Scope row("DrawVignetteAndDamage");
    // The mesh is Aspect units wide and starts at its origin, so it is placed at the bottom left
    // and its width scaled back: at 2:1 it is 2 wide, and 2 * 1/2 fills the view.
    const auto toWorld = BeforeCamera(data.Camera, {0, 0}, {1 / grid.Aspect, 1});
    if (renderSettings.EnableDamageMesh)
        DrawNow::Draw({*_damageMesh, *_damageMaterial, toWorld});
    if (renderSettings.EnableVignetteMesh)
        DrawNow::Draw({*_vignetteMesh, *_vignetteMaterial, toWorld});
}

void VignetteAndDamageRenderFeature::GenerateMeshes(const ScreenGrid& grid)
{
    const auto vignette = GenerateFactors(renderSettings.VignetteMeshSettings, grid);
    const auto damage = GenerateFactors(renderSettings.DamageMeshSettings, grid);
    // Red is damage and green is vignette, in step with _ColorR and _ColorG. The damage mesh
    // leaves out the cells that the vignette already covers, so that no cell is blended twice.
    _vignetteMesh = std::make_unique<Mesh>(grid.GenerateMesh(grid.GenerateTriangles(vignette), damage, vignette));
    _damageMesh = std::make_unique<Mesh>(grid.GenerateMesh(grid.GenerateTriangles(damage, vignette), damage));
}

void VignetteAndDamageRenderFeature::Settings::Describe(TypeBuilder<Settings>& type)
{
    type.Define({FIELD(RenderPassEvent), FIELD(CellSize), FIELD(VignetteColor), FIELD(VignetteMeshSettings),
                 FIELD(DamageColor), FIELD(DamageMeshSettings), FIELD(DamagePower), FIELD(VignettePower),
                 FIELD(EnableVignetteMesh), FIELD(EnableDamageMesh)});
}

void VignetteAndDamageRenderFeature::Describe(TypeBuilder<VignetteAndDamageRenderFeature>& type)
{
    type.Define<RendererFeature>({FIELD(renderSettings)});
}

}
