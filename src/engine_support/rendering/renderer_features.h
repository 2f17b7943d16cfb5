#pragma once

#include "engine/render/render_pipeline.h"

namespace Lib::Engine
{

struct StagedRendererFeatureProvider
{
    // the first feature of this class in the pipeline that draws now, or none
    template <class T>
    static Ref<T> GetFromPipeline()
    {
        if (auto* pipeline = RenderPipelineAsset::Active.Get())
            for (auto& feature : pipeline->RendererFeatures)
                if (auto found = feature.template As<T>())
                    return found;
        return {};
    }
};

}
