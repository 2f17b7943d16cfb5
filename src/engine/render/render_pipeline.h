#pragma once

#include "engine/assets/asset.h"
#include "engine/assets/ref.h"

#include <vector>

namespace Lib::Engine
{

// An own drawing step of the program.
class RendererFeature : public Asset
{
public:
    static void Describe(TypeBuilder<RendererFeature>& type);
};

// How pictures come about.
class RenderPipelineAsset : public Asset
{
public:
    std::vector<Ref<RendererFeature>> RendererFeatures; // in the order in which they draw

    // the one that draws now; none without graphics
    static inline Ref<RenderPipelineAsset> Active;

    static void Describe(TypeBuilder<RenderPipelineAsset>& type);
};

}
