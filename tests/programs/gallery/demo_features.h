#pragma once

#include "engine/base/vectors.h"
#include "engine/render/render_pass.h"
#include "engine/render/render_pipeline.h"
#include "engine/render/render_texture.h"

// Two small features that take the same steps as the battle's haze and bloom. They show that the pipeline serves.

namespace Gallery
{

using namespace Lib::Engine;

// Darkens all outside a circle on the ground: a copy of the picture, a small mask, and both put together again.
class DarknessFeature final : public RendererFeature, private RenderPass
{
public:
    bool IsEnabled = false;
    Vector3 Center{0, 0, 0};
    float Radius = 1;

private:
    void Create() override;
    void AddRenderPasses(RenderPassQueue& renderer, const RenderingData& renderingData) override;
    void Execute(const RenderingData& renderingData) override;

    bool SeesOutside(const Camera& camera) const;

    std::unique_ptr<Material> _copy;
    std::unique_ptr<Material> _darkness;
};

// Draws some layers again at a quarter of the size, behind all that hides them, and adds that to the picture. It needs
// the pipeline's depth texture.
class GlowFeature final : public RendererFeature
{
public:
    bool IsEnabled = false;
    LayerSet Layers;

private:
    struct Step final : RenderPass
    {
        void Execute(const RenderingData& renderingData) override { Run(renderingData); }

        std::function<void(const RenderingData&)> Run;
    };

    void Create() override;
    void AddRenderPasses(RenderPassQueue& renderer, const RenderingData& renderingData) override;

    void DrawLayers(const RenderingData& renderingData);
    void AddToPicture();

    Step _drawLayers;
    Step _addToPicture;
    std::unique_ptr<Material> _depthCopy;
    std::unique_ptr<Material> _glow;
    std::unique_ptr<RenderTexture> _small;
};

}
