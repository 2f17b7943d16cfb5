/*
 * Draws the storm in two stages that share one rectangle. While passes are still being queued, the
 * four corners of the view are followed to the ground; if one lands outside the circle, the
 * material is filled from Settings, the storm's rectangle is worked out and pass 0 draws the haze
 * into a small texture. When the queued pass runs later, pass 1 lays the storm over the picture
 * within the same rectangle. Execute therefore relies on the material values and the _area that
 * DrawHaze left in that frame.
 */
#include "client/presentation/features/death_zone_render_feature.h"

#include "engine/base/numbers.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/render/camera.h"
#include "engine/render/draw_now.h"
#include "engine/render/frame/draw_place.h"
#include "engine/render/frame/profiling.h"
#include "engine/render/graphics.h"

#include <algorithm>

namespace App::Client::Battle::Graphics
{

using namespace Lib::Engine;

bool DeathZoneRenderFeature::IsCircleVisible(const Camera& camera) const
{
    // Four corners are enough: a circle is convex, so when the ground seen at all of them lies
    // inside it, the ground between them does too.
    return std::ranges::any_of(std::array<Vector2, 4>{{{0, 0}, {1, 0}, {0, 1}, {1, 1}}}, [&](Vector2 corner) {
        return DistanceFromCentre(camera, corner) > Settings.CircleRadius;
    });
}

float DeathZoneRenderFeature::DistanceFromCentre(const Camera& camera, Vector2 shareOfScreen) const
{
    // The ray is asked for in pixels, so the share is scaled first: (0.5, 0.5) becomes the middle
    // of the screen.
    const auto ray = camera.ScreenPointToRay(shareOfScreen * Vector2(camera.PixelWidth(), camera.PixelHeight()));
    // The circle is kept in two dimensions and its y is the world's z: the default {0, 3.71}
    // stands at (0, 0, 3.71).
    const Vector3 centre(Settings.CirclePosition.x, 0, Settings.CirclePosition.y);
    return glm::distance(ray.PointAt(Plane().DistanceAlong(ray)), centre);
}

void DeathZoneRenderFeature::Create()
{
    // Copied only here, so a later change of the setting has no effect until Create runs again.
    Event = Settings.RenderPassEvent;
    _material = MaterialOf("DeathZonePostShader");
}

void DeathZoneRenderFeature::AddRenderPasses(RenderPassQueue& renderer, const RenderingData& data)
{
    // Leaving here skips both stages, so the _area and haze of an earlier frame stay unread.
    if (!IsCircleVisible(data.Camera))
        return;
    DrawHaze(data); // now, since reading it right after it was drawn would wait for the whole picture
    renderer.EnqueuePass(*this);
}

// In shares of the screen. Most often the storm is only in a corner, and pixels are what it costs.
Rect DeathZoneRenderFeature::AreaOfStorm(const Camera& camera) const
{
    constexpr int steps = 16;
    // How far inside the circle's edge the ring and its glow still show. With the defaults it is
    // 0.9 + 0.0525 - 0.56 = 0.3925, so ground further than about 11.01 from the centre counts as
    // storm, not just that beyond 11.4.
    const float reachOfGlow = 6 * Settings.GlowRadius + Settings.EdgeNoisePower / 10 - Settings.RingOffset;

    // what is clear is convex, so a cell with four clear corners is clear
    Vector2 lower(1), upper(0);
    // Walks 17 by 17 grid points, edges of the screen included. Point 20 is column 3 of row 1,
    // which is the share (0.1875, 0.0625).
    for (int point = 0; point < (steps + 1) * (steps + 1); ++point)
        if (const Vector2 share = Vector2(point % (steps + 1), point / (steps + 1)) / float(steps);
            DistanceFromCentre(camera, share) > Settings.CircleRadius - reachOfGlow)
        {
            // The storm's edge may run anywhere through the cells that touch this point, so the
            // area grows by one cell to each side, but not past the screen. If only the corner (1,
            // 1) is in the storm, the area starts at 0.9375.
            lower = glm::min(lower, glm::max(share - 1.f / steps, 0.f));
            upper = glm::max(upper, glm::min(share + 1.f / steps, 1.f));
        }
    // If no point was found, lower is still 1 and upper still 0. This makes the area empty instead
    // of giving it a negative size; it can happen when RingOffset outweighs the glow and the reach
    // is negative.
    upper = glm::max(upper, lower);
    return {lower.x, lower.y, upper.x - lower.x, upper.y - lower.y};
}

void DeathZoneRenderFeature::DrawHaze(const RenderingData& data)
{
    // 0.4 of each side is 16% of the pixels: 1920 x 1080 becomes 768 x 432. At least one pixel is
    // left, however small the picture.
    auto small = [](int pixels) { return std::max(RoundTo<int>(0.4 * pixels), 1); };
    auto& haze = _haze.Sized(small(data.ScaledWidth), small(data.ScaledHeight));

    const KeptDrawPlace kept;
    const Profiling::Scope row("RenderDeathZone");
    // Pass 1 uses these values too: Execute adds no more than _Source to them.
    EnsureMaterial(data.Camera);
    _material->SetTexture(ShaderPropertyId("_MainTex"), &haze);
    // Must be set before DrawInArea, which reads it here and again in Execute.
    _area = AreaOfStorm(data.Camera);
    DrawInArea(0, &haze, {haze.Width(), haze.Height()}, 3); // the second pass reads a little beyond its area
}

void DeathZoneRenderFeature::Execute(const RenderingData& data)
{
    const Profiling::Scope row("RenderDeathZone");
    // Where shaders cannot read the target, pass 1 needs the picture so far as a texture. The copy
    // has to be made before DrawInArea starts drawing over that picture.
    if (!CurrentGraphicsInfo().ShadersReadTarget)
    {
        auto& copy = _copy.Sized(data.ScaledWidth, data.ScaledHeight);
        DrawNow::Copy(*GlobalShaderValues().GetTexture(ShaderPropertyId("_CameraColorTexture")), copy);
        _material->SetTexture(ShaderPropertyId("_Source"), &copy);
    }
    // The area is kept in shares, so what was found for the small haze fits the full size as well.
    DrawInArea(1, nullptr, {data.ScaledWidth, data.ScaledHeight}, 0);
}

void DeathZoneRenderFeature::DrawInArea(int pass, RenderTexture* target, Vector2 size, float margin) const
{
    // With the area (0.5, 0, 0.5, 1), a size of 768 x 432 and a margin of 3, the corner is (381,
    // 0) and the extent (390, 438).
    const Vector2 corner = glm::max(Vector2(_area.X, _area.Y) * size - margin, 0.f);
    const Vector2 extent = Vector2(_area.Width, _area.Height) * size + 2 * margin;
    DrawNow::SetActiveTarget(target);
    // Cutting off fractions can lose almost a pixel at the corner and another in the extent; the 2
    // makes up for both. The triangle below covers the whole target, so only this scissor limits
    // the pixels that are paid for.
    DrawNow::SetScissor(PixelArea{TruncTo<int>(corner.x), TruncTo<int>(corner.y), TruncTo<int>(extent.x) + 2,
                                  TruncTo<int>(extent.y) + 2});
    DrawNow::Draw({.Shape = DrawNow::FullscreenTriangle(), .Surface = *_material, .Pass = pass});
}

void DeathZoneRenderFeature::EnsureMaterial(const Camera& camera)
{
    auto setFloat = [&](std::string_view name, float value) { _material->SetFloat(ShaderPropertyId(name), value); };
    auto setColor = [&](std::string_view name, Color value) { _material->SetColor(ShaderPropertyId(name), value); };
    auto setVector = [&](std::string_view name, Vector4 value) { _material->SetVector(ShaderPropertyId(name), value); };
    // The shader gets the reciprocal ready made: a Height of 0.95 goes over as (0.95, 1.053, 0,
    // 0). A value of 0 would divide by zero here.
    auto setWithInverse = [&](std::string_view name, float value) { setVector(name, {value, 1 / value, 0, 0}); };
    // One clock drives both movements: with a TurbulenceSpeed of 8, _Turbulence grows by 0.4 for
    // each unit of the clock, and a Wind of 1.5 by 0.075.
    const float phase = float(Clock::Now()) / 20;

    _material->SetMatrix(ShaderPropertyId("_inverseView"), camera.InverseViewMatrix());
    _material->SetTexture(ShaderPropertyId("_NoiseTex"), Settings.NoiseTexture);
    // Scales are divisors: a NoiseScale of 1.2 is sent as 1 / 6, so a larger setting gives a
    // smaller factor.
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
