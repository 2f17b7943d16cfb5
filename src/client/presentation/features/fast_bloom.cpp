/*
 * Makes chosen objects glow by way of two features that meet in the pipeline. The first draws the
 * objects small, against a shrunk copy of the scene's depth, and keeps the texture for RT(). The
 * second looks that feature up, sends its texture through three material passes and draws the
 * result over the picture with a grid of quads. The second's IsEnabled decides for both whether
 * they are queued, and the second draws nothing until the first has a texture to give.
 */
#include "client/presentation/features/fast_bloom.h"

#include "engine/base/numbers.h"
#include "engine/describe/type_builder.h"
#include "engine/render/camera.h"
#include "engine/render/draw_now.h"
#include "engine/render/frame/profiling.h"
#include "engine_support/rendering/renderer_features.h"

namespace App::Client::Battle::Graphics::Bloom
{

using namespace Lib::Engine;

void FastBloomObjectsRenderFeature::Create()
{
    Event = Settings.Event;
    _depthCopy = std::make_unique<Material>(Shader::Find("Hidden/DepthCopy"));
}

void FastBloomObjectsRenderFeature::AddRenderPasses(RenderPassQueue& renderer, const RenderingData&)
{
    // Without an enabled bloom feature in the pipeline nobody would read the small texture, so it
    // is not drawn.
    if (auto bloom = StagedRendererFeatureProvider::GetFromPipeline<FastBloomRenderFeature>();
        bloom && bloom->IsEnabled)
        renderer.EnqueuePass(*this);
}

void FastBloomObjectsRenderFeature::Execute(const RenderingData& data)
{
    // A divider below 1 counts as 1. With 4, a picture of 1920 x 1080 gives 480 x 270, and neither
    // side falls below one pixel.
    const int divider = std::max(Settings.DividerOfTextureResolution, 1);
    _drawn = &_texture.Sized(std::max(data.ScaledWidth / divider, 1), std::max(data.ScaledHeight / divider, 1));

    const Profiling::Scope row("RenderBloomObjects");
    const auto depth = GlobalShaderValues().GetTexture(ShaderPropertyId("_CameraDepthTexture"));
    // The scene's depth goes in first, so that the objects can be tested against what stands
    // before them. The clear that follows must leave this depth alone and wipe only the colour.
    DrawNow::Blit(depth, _drawn, _depthCopy.get(), 0);
    DrawNow::Clear(false, true);
    data.Renderers.Draw(Settings.FilterSettings.Selection());
}

void FastBloomRenderFeature::Create()
{
    Event = Settings.renderPassEvent;
    if (IsEnabled)
        MakeMaterials();
}

// Their shaders take long to compile, and most tiers never bloom.
void FastBloomRenderFeature::MakeMaterials()
{
    _onScreenMaterial = MaterialOf("BloomPostShader");
    _middleMaterial = MaterialOf("BloomMiddleShader");
}

void FastBloomRenderFeature::AddRenderPasses(RenderPassQueue& renderer, const RenderingData&)
{
    if (!IsEnabled)
        return;
    // The feature may be switched on after Create, in which case the materials are made in the
    // first frame that needs them. Testing one is enough, as both are made together.
    if (!_middleMaterial)
        MakeMaterials();
    renderer.EnqueuePass(*this);
}

void FastBloomRenderFeature::Execute(const RenderingData& data)
{
    auto objects = StagedRendererFeatureProvider::GetFromPipeline<FastBloomObjectsRenderFeature>();
    if (!objects || !objects->RT())
        return;

    const Profiling::Scope row("RenderBloomOnScreen");
    // Must come before _cells and _grid are used below.
    EnsureGrid(data.Camera.Aspect());
    auto& material = *_onScreenMaterial;
    material.SetTexture(ShaderPropertyId("_BloomedObjectsTexture"), &Blurred(*objects->RT()));
    material.SetFloat(ShaderPropertyId("_Power"), Settings.Power);
    // The size of one cell as a share of the screen: 25 x 14 cells give (0.04, 0.071).
    material.SetVector(ShaderPropertyId("_CellSize"), {1.f / Vector2(_cells), 0, 0});
    material.SetFloat(ShaderPropertyId("_DiscardThreshold"), Settings.DiscardThreshold);
    material.Keywords().Set("SHOW_QUADS", Settings.ShowQuads);

    // Blurred has drawn into its own textures, so the target must be set back after it and before
    // the grid is drawn.
    DrawNow::SetActiveTarget(nullptr);
    DrawNow::Draw({*_grid, material, BeforeCamera(data.Camera, {0.5f, 0.5f}, {1, 1})});
}

// The sRGB curve to linear light, straight near black and a power above that: 0.9 becomes about
// 0.787.
static float GammaToLinear(float value)
{
    return value <= 0.04045f ? value / 12.92f : std::pow((value + 0.055f) / 1.055f, 2.4f);
}

RenderTexture& FastBloomRenderFeature::Blurred(RenderTexture& objects)
{
    // The small addend keeps the knee above 0, and so 0.25 / knee finite, when the threshold or
    // ThresholdKnee is 0. With the defaults both are about 0.787, and the vector is about (0.787,
    // 0, 1.575, 0.318).
    const float threshold = GammaToLinear(Settings.Threshold), knee = threshold * Settings.ThresholdKnee + 0.00001f;
    _middleMaterial->SetVector(ShaderPropertyId("_Threshold"), {threshold, threshold - knee, 2 * knee, 0.25f / knee});
    _middleMaterial->SetFloat(ShaderPropertyId("_SampleScale"), Settings.SampleScale);

    auto* source = &objects;
    // The index picks the material's pass and the texture it fills, so the order of _steps must
    // match that of the passes.
    for (int pass = 0; pass < std::ssize(_steps); ++pass)
    {
        auto& target = _steps[pass].Sized(objects.Width(), objects.Height());
        // The exchange hands over the old source and makes this target the next one: the objects
        // go into step 0, step 0 into step 1, step 1 into step 2.
        DrawNow::Blit(std::exchange(source, &target), &target, _middleMaterial.get(), pass);
    }
    // The last step's texture. It still belongs to _steps, and the next call draws over it.
    return *source;
}

void FastBloomRenderFeature::EnsureGrid(float aspect)
{
    const int columns = std::clamp(Settings.GridSize, 1, 128);
    // Rows follow from the aspect to keep cells nearly square: 25 columns at 16:9 give 14.06, so
    // 14 rows. The limits allow at most 128 x 128 cells, which is 65,536 vertices.
    const glm::ivec2 cells(columns, std::clamp(TruncTo<int>(float(columns) / aspect), 1, 128));
    // Stores the new count while comparing the old one. The first call never matches, since _cells
    // starts at 0 and both counts are at least 1, so _grid exists before it is drawn.
    if (std::exchange(_cells, cells) == cells)
        return;

    MeshData grid;
    for (int column = 0; column < cells.x; ++column)
        for (int row = 0; row < cells.y; ++row)
        {
            // Neighbouring cells share no vertices, because the same place needs another centre
            // and another corner in each of them. The two triangles are 0, 2, 1 and 2, 3, 1 in the
            // order of the corners below.
            const auto first = std::int32_t(grid.Vertices.size());
            grid.Triangles.insert(grid.Triangles.end(), {first, first + 2, first + 1, first + 2, first + 3, first + 1});
            for (Vector2 corner : {Vector2(0, 0), {1, 0}, {0, 1}, {1, 1}})
            {
                const Vector2 place = (Vector2(column, row) + corner) / Vector2(cells);
                grid.Vertices.emplace_back(place - 0.5f, 0);
                grid.Coordinates[0].push_back(place);
                // The same for all four corners, so that a quad can be judged as a whole by its
                // centre.
                grid.Coordinates[1].push_back((Vector2(column, row) + 0.5f) / Vector2(cells));
                grid.Coordinates[2].push_back(corner);
            }
        }
    _grid = std::make_unique<Mesh>(grid);
}

void FastBloomObjectsRenderFeature::FastBloomSettings::Describe(TypeBuilder<FastBloomSettings>& type)
{
    type.Define({FIELD(Event), FIELD(FilterSettings), FIELD(DividerOfTextureResolution)});
}

void FastBloomObjectsRenderFeature::Describe(TypeBuilder<FastBloomObjectsRenderFeature>& type)
{
    type.Define<RendererFeature>({FIELD(Settings)});
}

void FastBloomRenderFeature::BloomRenderSettings::Describe(TypeBuilder<BloomRenderSettings>& type)
{
    type.Define({FIELD(renderPassEvent), FIELD(ShowQuads), FIELD(Power), FIELD(Threshold), FIELD(ThresholdKnee),
                 FIELD(SampleScale), FIELD(GridSize), FIELD(DiscardThreshold)});
}

void FastBloomRenderFeature::Describe(TypeBuilder<FastBloomRenderFeature>& type)
{
    type.Define<RendererFeature>({FIELD(Settings)});
}

}
