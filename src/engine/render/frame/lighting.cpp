/*
 * Prepares the light for shaders: global values for time, sun, ambient colors and haze, and a
 * shadow map for the length of a block. A ShadowsInUse draws the casters into one map shared by
 * the views, then switches shadows on, and its end switches them off. The next view with shadows
 * draws over that map, so a view has to be drawn while its own block lasts.
 */
#include "engine/render/frame/lighting.h"

#include "engine/loop/clock.h"
#include "engine/render/draw_now.h"
#include "engine/render/engine_values.h"
#include "engine/render/frame/draw_list.h"
#include "engine/render/frame/draw_place.h"
#include "engine/render/frame/kept_texture.h"
#include "engine/render/frame/profiling.h"
#include "engine/render/render_pipeline.h"
#include "engine/scene/scenes.h"

#include <algorithm>

namespace Lib::Engine
{

namespace
{

KeptTexture& ShadowMap()
{
    static KeptTexture map("ShadowMap", 16, TextureContents::Shadow);
    return map;
}

void SwitchShadows(LightShadows mode, RenderTexture* map)
{
    // Both keywords are written each time, so that at most one is on; None clears both.
    auto& ids = EngineValues();
    GlobalShaderKeywords().Set(ids.HardShadows, mode == LightShadows::Hard);
    GlobalShaderKeywords().Set(ids.SoftShadows, mode == LightShadows::Soft);
    GlobalShaderValues().SetTexture(ids.ShadowMap, map);
}

void DrawCasters(const CameraView& view, RenderTexture& map)
{
    const KeptDrawPlace kept;
    const Profiling::Scope row("Shadow map");
    DrawPlace place;
    place.Target = &map;
    place.View = view.Shadows->View;
    place.Projection = view.Shadows->Projection;
    place.Install();
    // Cleared before the scissor is set, so that the border is wiped too. Of a map 1024 wide,
    // casters then reach columns 1 to 1022.
    DrawNow::Clear(true, false);

    // what lies beyond the map reads its border, and must be lit
    DrawNow::SetScissor(PixelArea{1, 1, map.Width() - 2, map.Height() - 2});

    static DrawList casters;
    static const std::array passes{std::string(Shader::ShadowPass)};
    casters.Gather(*view.Viewer, view.Shadows->Room, view.Casters);
    casters.Draw({.PassNames = passes});
}

}

void SetLightValues()
{
    auto& globals = GlobalShaderValues();
    auto& ids = EngineValues();
    globals.SetFloat(ids.Time, static_cast<float>(Clock::Now()));

    auto* sun = Light::Brightest();
    // Points toward the sun, against its light. Without a sun it is straight up, with a black
    // color.
    globals.SetVector(ids.SunWay, {sun ? -sun->GetTransform().Forward() : Vector3(0, 1, 0), 0});
    globals.SetVector(ids.SunColor,
                      sun ? Vector4(sun->Color.R, sun->Color.G, sun->Color.B, 1) * sun->Intensity : Vector4(0));

    static const SceneSettings withoutScene;
    auto& scene = ActiveScene() ? ActiveScene()->Settings() : withoutScene;
    globals.SetColor(ids.SkyColor, scene.AmbientLight);
    globals.SetColor(ids.BounceColor, scene.AmbientFromBelow);
    globals.SetColor(ids.Rim, scene.RimColor);
    globals.SetColor(ids.HazeColor, scene.HazeColor);
    // Haze from 10 to 60 gives 1 / 50 = 0.02 per unit. The lower limit keeps an end at or before
    // the start from dividing by zero or turning the sign.
    const float hazePerUnit = scene.HasHaze ? 1 / std::max(scene.HazeEnd - scene.HazeStart, 0.001f) : 0;
    globals.SetVector(ids.HazeRange, {scene.HazeStart, hazePerUnit, 0, 0});
}

ShadowsInUse::ShadowsInUse(const CameraView& view)
{
    if (!view.Shadows)
        return;
    auto& map = ShadowMap().Sized(view.Shadows->MapSize, view.Shadows->MapSize);
    DrawCasters(view, map);
    GlobalShaderValues().SetMatrix(EngineValues().ToShadow, view.Shadows->ToMap());
    // Comes after DrawCasters, as the map can't be read while it is being drawn into.
    SwitchShadows(view.Shadows->Mode, &map);
}

ShadowsInUse::ShadowsInUse(LightShadows mode, RenderTexture& map) { SwitchShadows(mode, &map); }

// Switches to none, not to what was set before, so an inner block would also end the shadows of an
// outer one.
ShadowsInUse::~ShadowsInUse() { SwitchShadows(LightShadows::None, nullptr); }

void ShadowsInUse::DropUnwantedMap()
{
    if (RenderPipelineAsset::ActiveOrDefault().ShadowMapSize <= 0)
        ShadowMap().SizedIf(false, 0, 0);
}

}
