#include "engine/render/render_pipeline.h"

#include "engine/base/numbers.h"
#include "engine/describe/type_builder.h"
#include "engine/render/frame/guard_once.h"

#include <algorithm>

namespace Lib::Engine
{

RenderPipelineAsset& RenderPipelineAsset::ActiveOrDefault()
{
    static RenderPipelineAsset plain;
    return Active ? *Active : plain;
}

int RenderPipelineAsset::Scaled(int pixels, int screenLines) const
{
    // A shrunk picture must be stretched again. That costs more than the last tenth of its lines, but a scaled one is
    // stretched anyway.
    const double worthwhile = RenderScale == 1 ? 0.9 : 1;
    const bool isShrunk = MostLines > 0 && screenLines * worthwhile > MostLines;
    const double scale = isShrunk ? RenderScale * static_cast<double>(MostLines) / screenLines : RenderScale;
    return std::max(RoundTo<int>(pixels * scale), 1);
}

void RenderPipelineAsset::CreateFeatures()
{
    for (auto reference : RendererFeatures)
        if (auto* feature = reference.Get(); feature && !std::exchange(feature->_isCreated, true))
            GuardOnce(feature->_hasFailed, feature, [&] { feature->Create(); });
}

void RenderPipelineAsset::AskFeatures(RenderPassQueue& passes, const RenderingData& renderingData)
{
    CreateFeatures();
    for (auto reference : RendererFeatures)
        if (auto* feature = reference.Get())
            GuardOnce(feature->_hasFailed, feature, [&] { feature->AddRenderPasses(passes, renderingData); });
}

void RendererFeature::Describe(TypeBuilder<RendererFeature>& type) { type.Define<Asset>({}); }

void RenderPipelineAsset::Describe(TypeBuilder<RenderPipelineAsset>& type)
{
    type.Define<Asset>({
        FIELD(RenderScale),
        FIELD(MostLines),
        FIELD(Samples),
        FIELD(HasEdgeFilter),
        FIELD(ShadowMapSize),
        FIELD(HasSoftShadows),
        FIELD(SkippedPasses),
        FIELD(RoughPasses),
        FIELD(HasDepthTexture),
        FIELD(HasOpaqueTexture),
        FIELD(RendererFeatures),
    });
}

}
