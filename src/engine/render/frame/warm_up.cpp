#include "engine/render/frame/warm_up.h"

#include "engine/render/draw_now.h"
#include "engine/render/engine_values.h"
#include "engine/render/frame/draw_place.h"
#include "engine/render/frame/lighting.h"
#include "engine/render/gl/surface.h"
#include "engine/render/render_pipeline.h"

#include <algorithm>

namespace Lib::Engine
{

// A power of two, as the real shadow map's: that is a part of what gets compiled.
static constexpr int TinySize = 4;

static LightShadows ShadowsOf(const RenderPipelineAsset& pipeline)
{
    if (pipeline.ShadowMapSize <= 0)
        return LightShadows::None;
    return pipeline.HasSoftShadows ? LightShadows::Soft : LightShadows::Hard;
}

void WarmUp(Shader& shader)
{
    const KeptDrawPlace kept;
    DrawPlace().Install();

    auto& pipeline = RenderPipelineAsset::ActiveOrDefault();
    RenderTexture picture("WarmUp", TinySize, TinySize, 24);
    RenderTexture shadowMap("WarmUp", TinySize, TinySize, 16, {}, TextureContents::Shadow);
    picture.OnDevice()->BeginSamples(pipeline.Samples);
    const Material material(&shader);

    // it faces both ways, so that no culling spares a pass its pixels
    MeshData data;
    data.Vertices = {{-1, -1, 0}, {-1, 1, 0}, {1, -1, 0}};
    data.Triangles = {0, 1, 2, 0, 2, 1};
    Mesh triangle(data);

    for (int pass = 0; pass < shader.PassCount(); ++pass)
    {
        const bool isShadowPass = shader.Head().Passes[pass].Name == Shader::ShadowPass;
        const ShadowsInUse shadows(isShadowPass ? LightShadows::None : ShadowsOf(pipeline), shadowMap);
        DrawNow::SetActiveTarget(isShadowPass ? &shadowMap : &picture);
        if (isShadowPass)
            DrawNow::SetScissor(PixelArea{1, 1, TinySize - 2, TinySize - 2});
        DrawNow::Draw({.Shape = triangle, .Surface = material, .Pass = pass});
    }
}

static bool TakesShadows(const Shader& shader)
{
    return std::ranges::any_of(shader.Head().KeywordSets, [](auto& set) {
        return std::ranges::find(set, EngineValues().HardShadows, ShaderPropertyId) != set.end();
    });
}

void WarmUpForPipeline()
{
    static Ref<RenderPipelineAsset> last;
    auto& active = RenderPipelineAsset::ActiveOrDefault();
    if (std::exchange(last, &active) == &active)
        return;

    const bool givesShadows = ShadowsOf(active) != LightShadows::None;
    const auto loaded = Shader::All();
    for (auto* shader : std::vector(loaded.begin(), loaded.end()))
        if (givesShadows && TakesShadows(*shader))
            WarmUp(*shader);
        else
            shader->BringPayload(true);
}

}
