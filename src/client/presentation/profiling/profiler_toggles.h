#pragma once

#include <functional>
#include <string>

// What developers switch to see what a part of the picture costs.
namespace App::Client::Battle::Graphics::Profiling
{

// What a button does, and what it says after each press. Whatever it needs is looked up at the press, since a change of
// quality or the next battle brings others; where it is missing nothing happens.
struct ProfilerToggle
{
    std::function<void()> Press;
    std::function<std::string()> Text;
};

ProfilerToggle LogProfilingDataToggle();
ProfilerToggle FrameRateToggle();

// parts of the battle
ProfilerToggle ShadowsToggle();
ProfilerToggle CanvasToggle();
ProfilerToggle AltarsToggle();
ProfilerToggle WaterToggle();
ProfilerToggle SkinnedMeshesToggle();
ProfilerToggle HideEverythingToggle();

// the ground
ProfilerToggle TerrainDrawingToggle();
ProfilerToggle TerrainShadowsToggle();
ProfilerToggle TerrainTextureToggle();
ProfilerToggle TerrainTextureResolutionToggle(int pixelsPerMeter);

// how all is drawn
ProfilerToggle WaterQualityToggle();
ProfilerToggle PostEffectsToggle();
ProfilerToggle BloomToggle();
ProfilerToggle BloomQuadsToggle();
ProfilerToggle RenderScaleToggle();
ProfilerToggle OpaqueTextureToggle();

}
