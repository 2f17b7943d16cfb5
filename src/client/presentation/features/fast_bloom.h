#pragma once

#include "client/presentation/features/render_objects_feature.h"
#include "engine/render/frame/kept_texture.h"
#include "engine/render/mesh.h"

// Only chosen objects bloom. One feature draws them again, small; the other blurs that and adds it to the picture. Both
// stand in one pipeline, which has a depth texture wherever they are switched on.
namespace App::Client::Battle::Graphics::Bloom
{

class FastBloomObjectsRenderFeature final : public AScreenEffect
{
public:
    struct FastBloomSettings
    {
        Lib::Engine::RenderPassEvent Event = Lib::Engine::RenderPassEvent::BeforeSky;
        Graphics::FilterSettings FilterSettings{RenderQueueType::Transparent, {}, {}};
        std::int32_t DividerOfTextureResolution = 4;

        static void Describe(Lib::Engine::TypeBuilder<FastBloomSettings>& type);
    };

    FastBloomSettings Settings;

    // none before it has drawn
    Lib::Engine::Ref<Lib::Engine::RenderTexture> RT() const { return _drawn; }

    static void Describe(Lib::Engine::TypeBuilder<FastBloomObjectsRenderFeature>& type);

private:
    void Create() override;
    void AddRenderPasses(Lib::Engine::RenderPassQueue& renderer, const Lib::Engine::RenderingData& data) override;
    void Execute(const Lib::Engine::RenderingData& data) override;

    std::unique_ptr<Lib::Engine::Material> _depthCopy;
    Lib::Engine::KeptTexture _texture{"BloomedObjects", 16};
    Lib::Engine::Ref<Lib::Engine::RenderTexture> _drawn;
};

// The glow is added through a grid of quads, so that those without any cost no pixels.
class FastBloomRenderFeature final : public AScreenEffect
{
public:
    struct BloomRenderSettings
    {
        Lib::Engine::RenderPassEvent renderPassEvent = Lib::Engine::RenderPassEvent::BeforePostProcessing;
        bool ShowQuads = false;
        float Power = 2;
        float Threshold = 0.9f;
        float ThresholdKnee = 1;
        float SampleScale = 1;
        std::int32_t GridSize = 25; // columns
        float DiscardThreshold = 0.1f;

        static void Describe(Lib::Engine::TypeBuilder<BloomRenderSettings>& type);
    };

    BloomRenderSettings Settings;
    // of both features
    bool IsEnabled = false;

    static void Describe(Lib::Engine::TypeBuilder<FastBloomRenderFeature>& type);

private:
    void Create() override;
    void AddRenderPasses(Lib::Engine::RenderPassQueue& renderer, const Lib::Engine::RenderingData& data) override;
    void Execute(const Lib::Engine::RenderingData& data) override;
    void MakeMaterials();
    Lib::Engine::RenderTexture& Blurred(Lib::Engine::RenderTexture& objects);
    void EnsureGrid(float aspect);

    std::unique_ptr<Lib::Engine::Material> _onScreenMaterial;
    std::unique_ptr<Lib::Engine::Material> _middleMaterial;
    std::unique_ptr<Lib::Engine::Mesh> _grid;
    glm::ivec2 _cells{0, 0};

    // one for each pass of the middle material
    Lib::Engine::KeptTexture _steps[3]{{"PreFilterRT", 0}, {"BlurHorizontalRT", 0}, {"BlurVerticalRT", 0}};
};

}
