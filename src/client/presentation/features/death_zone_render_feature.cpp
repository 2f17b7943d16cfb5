#include "client/presentation/features/death_zone_render_feature.h"

#include "engine/base/numbers.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/render/camera.h"
#include "engine_support/scene/scopes.h"

#include <algorithm>

namespace App::Client::Battle::Graphics
{

using namespace Lib::Engine;

bool DeathZoneRenderFeature::IsCircleVisible(const Camera& camera) const
{
    const Vector2 size(camera.PixelWidth(), camera.PixelHeight());
    const Vector3 centre(Settings.CirclePosition.x, 0, Settings.CirclePosition.y);
    return std::ranges::any_of(std::array<Vector2, 4>{{{0, 0}, {size.x, 0}, {0, size.y}, size}}, [&](Vector2 corner) {
        const auto ray = camera.ScreenPointToRay(corner);
        return glm::distance(ray.PointAt(Plane().DistanceAlong(ray)), centre) > Settings.CircleRadius;
    });
}

void DeathZoneRenderFeature::Create()
{
    Event = Settings.RenderPassEvent;
    _material = MaterialOf("DeathZonePostShader");
}

void DeathZoneRenderFeature::AddRenderPasses(RenderPassQueue& renderer, const RenderingData& data)
{
    if (IsCircleVisible(data.Camera))
        renderer.EnqueuePass(*this);
}

void DeathZoneRenderFeature::Execute(const RenderingData& data)
{
    static const int picture = ShaderPropertyId("_CameraColorTexture"), source = ShaderPropertyId("_Source");
    static const int copy = ShaderPropertyId("_CameraColorTextureCopy"), haze = ShaderPropertyId("ZarvikTextureRT");
    auto small = [](int pixels) { return std::max(RoundTo<int>(0.4 * pixels), 1); };

    EnsureMaterial(data.Camera);
    const Scopes::ReleasableCommandBuffer scope;
    auto& buffer = scope.CommandBuffer();
    buffer.Commands.assign({
        BeginProfilingCommand{"RenderDeathZone"},
        GetTemporaryTextureCommand{copy, data.ScaledWidth, data.ScaledHeight},
        BlitCommand{picture, copy},
        SetGlobalTextureCommand{source, copy},
        GetTemporaryTextureCommand{haze, small(data.ScaledWidth), small(data.ScaledHeight)},
        BlitCommand{copy, haze, _material.get(), 0},
        BlitCommand{haze, picture, _material.get(), 1},
        ReleaseTemporaryTextureCommand{haze},
        ReleaseTemporaryTextureCommand{copy},
        EndProfilingCommand{},
    });
    buffer.Submit();
}

void DeathZoneRenderFeature::EnsureMaterial(const Camera& camera)
{
    auto setFloat = [&](std::string_view name, float value) { _material->SetFloat(ShaderPropertyId(name), value); };
    auto setColor = [&](std::string_view name, Color value) { _material->SetColor(ShaderPropertyId(name), value); };
    auto setVector = [&](std::string_view name, Vector4 value) { _material->SetVector(ShaderPropertyId(name), value); };
    auto setWithInverse = [&](std::string_view name, float value) { setVector(name, {value, 1 / value, 0, 0}); };
    const float phase = float(Clock::Now()) / 20;

    _material->SetMatrix(ShaderPropertyId("_inverseView"), camera.InverseViewMatrix());
    _material->SetTexture(ShaderPropertyId("_NoiseTex"), Settings.NoiseTexture);
    setFloat("_NoiseScale", 1 / Settings.NoiseScale / 5);
    setFloat("_SeedScale", 1 / Settings.DetailScale / 5);
    setFloat("_HeightNoise", Settings.HeightNoise);
    setFloat("_EdgeNoiseFrequency", Settings.EdgeNoiseFrequency / 5);
    setFloat("_EdgeNoisePower", Settings.EdgeNoisePower / 5);
    setFloat("_LightDecay", Settings.LightDecay);
    setFloat("_Turbulence", Settings.TurbulenceSpeed * phase);
    setFloat("_TurbulencePower", Settings.TurbulencePower);
    setVector("_Wind", {Settings.Wind * phase, 0, 0});
    setFloat("_Desaturate", Settings.Desaturate);
    setWithInverse("_ZarvikHeight", Settings.Height);
    setFloat("_ZarvikDensity", Settings.Density);
    setColor("_ZarvikColor", Settings.Color);
    setFloat("_RingOffset", Settings.RingOffset);
    setWithInverse("_RingRadius", Settings.RingRadius);
    setWithInverse("_GlowRadius", Settings.GlowRadius);
    setColor("_RingMainColor", Settings.RingMainColor);
    setColor("_RingSparksColor", Settings.RingSparksColor);
    setColor("_RingGlowColor", Settings.RingGlowColor);
    setVector("_CirclePosition", {Settings.CirclePosition.x, 0, Settings.CirclePosition.y, 0});
    setFloat("_CircleRadius", Settings.CircleRadius);
}

void DeathZoneRenderFeature::DeathZoneRenderSettings::Describe(TypeBuilder<DeathZoneRenderSettings>& type)
{
    type.Define({FIELD(RenderPassEvent), FIELD(CirclePosition),  FIELD(CircleRadius), FIELD(Color),
                 FIELD(Density),         FIELD(Desaturate),      FIELD(DetailScale),  FIELD(EdgeNoiseFrequency),
                 FIELD(EdgeNoisePower),  FIELD(GlowRadius),      FIELD(Height),       FIELD(HeightNoise),
                 FIELD(LightDecay),      FIELD(NoiseScale),      FIELD(NoiseTexture), FIELD(RingGlowColor),
                 FIELD(RingMainColor),   FIELD(RingOffset),      FIELD(RingRadius),   FIELD(RingSparksColor),
                 FIELD(TurbulencePower), FIELD(TurbulenceSpeed), FIELD(Wind)});
}

void DeathZoneRenderFeature::Describe(TypeBuilder<DeathZoneRenderFeature>& type)
{
    type.Define<RendererFeature>({FIELD(Settings)});
}

}
