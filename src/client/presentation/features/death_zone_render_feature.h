#pragma once

#include "client/presentation/features/screen_effect.h"
#include "engine/base/rect.h"
#include "engine/render/frame/kept_texture.h"

namespace App::Client::Battle::Graphics
{

// The storm: a haze over the ground outside the safe circle, and a bright ring along that. The haze is drawn small and
// laid over the picture; a view that lies inside the circle costs nothing.
class DeathZoneRenderFeature final : public AScreenEffect
{
public:
    using Color = Lib::Engine::Color;

    // Sizes, scales and the height must not be 0.
    struct DeathZoneRenderSettings
    {
        Lib::Engine::RenderPassEvent RenderPassEvent = Lib::Engine::RenderPassEvent::BeforePostProcessing;
        Lib::Engine::Vector2 CirclePosition{0, 3.71f};
        float CircleRadius = 11.4f;
        Lib::Engine::Color Color{0.8117647f, 0.78039217f, 0.99215686f, 1};
        float Density = 0.6f;
        float Desaturate = 1;
        float DetailScale = 1;
        float EdgeNoiseFrequency = 18.9f;
        float EdgeNoisePower = 0.525f;
        float GlowRadius = 0.15f;
        float Height = 0.95f;
        float HeightNoise = 1.406f;
        float LightDecay = 0.76f;
        float NoiseScale = 1.2f;
        Lib::Engine::Ref<Lib::Engine::Texture> NoiseTexture;
        Lib::Engine::Color RingGlowColor{0.5294118f, 0, 1, 1};
        Lib::Engine::Color RingMainColor{0.5294118f, 0, 1, 1};
        float RingOffset = 0.56f;
        float RingRadius = 0.0344f;
        Lib::Engine::Color RingSparksColor{1, 0.4117647f, 0.47843137f, 1};
        float TurbulencePower = 0.2f;
        float TurbulenceSpeed = 8;
        Lib::Engine::Vector2 Wind{0, 1.5f};

        static void Describe(Lib::Engine::TypeBuilder<DeathZoneRenderSettings>& type);
    };

    // A circle of this radius holds every view.
    static constexpr float NoZone = 1e9f;

    DeathZoneRenderSettings Settings;

    // Does a corner of the view lie outside the circle?
    bool IsCircleVisible(const Lib::Engine::Camera& camera) const;

    static void Describe(Lib::Engine::TypeBuilder<DeathZoneRenderFeature>& type);

private:
    void Create() override;
    void AddRenderPasses(Lib::Engine::RenderPassQueue& renderer, const Lib::Engine::RenderingData& data) override;
    void Execute(const Lib::Engine::RenderingData& data) override;
    void DrawHaze(const Lib::Engine::RenderingData& data);
    void DrawInArea(int pass, Lib::Engine::RenderTexture* target, Lib::Engine::Vector2 size, float margin) const;
    void EnsureMaterial(const Lib::Engine::Camera& camera);
    // of the ground that is seen there
    float DistanceFromCentre(const Lib::Engine::Camera& camera, Lib::Engine::Vector2 shareOfScreen) const;
    Lib::Engine::Rect AreaOfStorm(const Lib::Engine::Camera& camera) const;

    std::unique_ptr<Lib::Engine::Material> _material;
    Lib::Engine::Rect _area; // of the storm in this frame
    Lib::Engine::KeptTexture _copy{"_CameraColorTextureCopy", 0};
    Lib::Engine::KeptTexture _haze{"ZarvikTextureRT", 0};
};

}
