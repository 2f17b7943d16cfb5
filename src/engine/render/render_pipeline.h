#pragma once

#include "engine/assets/asset.h"
#include "engine/assets/ref.h"

#include <string>
#include <vector>

namespace Lib::Engine
{

class RenderPassQueue;
struct RenderingData;

// An own drawing step of the program. What its functions throw is logged once.
class RendererFeature : public Asset
{
public:
    static void Describe(TypeBuilder<RendererFeature>& type);

private:
    friend class RenderPipelineAsset;

    // Once, before the first frame that its pipeline draws. By then that is the active one, with all its features.
    virtual void Create() {}

    // For each camera on the screen, in each frame that is drawn.
    virtual void AddRenderPasses(RenderPassQueue& /*renderer*/, const RenderingData& /*renderingData*/) {}

    bool _isCreated = false;
    bool _hasFailed = false;
};

// How pictures come about. It can be swapped or changed between any two frames.
class RenderPipelineAsset : public Asset
{
public:
    // Cameras draw the screen's size, shrunk to the most lines (0 for all) if it has many more, times the scale.
    float RenderScale = 1;
    int MostLines = 0;

    int Samples = 1;
    bool HasEdgeFilter = false;
    int ShadowMapSize = 0; // 0 for no shadow map
    bool HasSoftShadows = false;
    std::vector<std::string> SkippedPasses; // of shaders, as "Outline"
    std::vector<std::string> RoughPasses;   // these draw only silhouettes, which is enough where figures are small
    bool HasDepthTexture = false;
    bool HasOpaqueTexture = false;

    std::vector<Ref<RendererFeature>> RendererFeatures; // in the order in which they are asked

    // The one that draws now. Without one the defaults above hold.
    static inline Ref<RenderPipelineAsset> Active;
    static RenderPipelineAsset& ActiveOrDefault();

    // What becomes of so many pixels along one of the screen's axes.
    int Scaled(int pixels, int screenLines) const;

    // For the renderer.
    void CreateFeatures();
    void AskFeatures(RenderPassQueue& passes, const RenderingData& renderingData);

    static void Describe(TypeBuilder<RenderPipelineAsset>& type);
};

}
