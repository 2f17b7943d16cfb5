#include "client/presentation/profiling/profiler_toggles.h"

#include "client/presentation/features/fast_bloom.h"
#include "client/presentation/features/vignette_and_damage_render_feature.h"
#include "client/presentation/features/zarvik_render_feature.h"
#include "client/presentation/ground/terrain_rt_manager.h"
#include "client/presentation/profiling/framegauge_manager.h"
#include "client/presentation/streaming/streaming_spatial_partition.h"
#include "config/resources/resource_provider.h"
#include "engine/animation/skinned_mesh_renderer.h"
#include "engine/base/format.h"
#include "engine/render/light.h"
#include "engine/render/shader_values.h"
#include "engine/render/terrain.h"
#include "engine/scene/copying.h"
#include "engine/scene/scene_search.h"
#include "engine_support/profiling/fast_profiler.h"
#include "engine_support/rendering/renderer_features.h"

namespace App::Client::Battle::Graphics::Profiling
{

using namespace Lib::Engine;

namespace
{

constexpr std::string_view FramegaugePath = "Debug/Framegauge";
constexpr std::string_view WaterRefraction = "WATER_REFRACTION";
constexpr std::string_view TerrainKeywords[] = {"SHADOWS_MODE_TERRAIN", "LIGHTING_MODE_TERRAIN"};

// Switches a member of what `find` answers.
template <class Find>
ProfilerToggle Switch(std::string_view format, Find find, auto member)
{
    return {[=] {
                if (auto found = find())
                    (*found).*member = !((*found).*member);
            },
            [=] {
                auto found = find();
                return Format(format, found && (*found).*member);
            }};
}

// Also one that is off: searches by name only see what is active.
ProfilerToggle SwitchNode(std::string_view format, std::string_view name)
{
    auto find = [name, node = std::make_shared<Ref<SceneNode>>()]() -> Ref<SceneNode> {
        if (!*node)
            *node = FindNode(name);
        return *node;
    };
    return {[=] {
                if (auto node = find())
                    node->SetActive(!node->IsActive());
            },
            [=] {
                auto node = find();
                return Format(format, node && node->IsActive());
            }};
}

// The renderers that a press has hidden; the next one shows them again.
class HiddenRenderers
{
public:
    std::size_t Count() const { return _hidden.size(); }

    void Press(const std::function<void(std::vector<Renderer*>& found)>& find)
    {
        std::vector<Renderer*> found;
        if (_hidden.empty())
            find(found);
        for (auto& renderer : _hidden)
            if (renderer)
                renderer->SetEnabled(true);
        for (auto* renderer : found)
            renderer->SetEnabled(false);
        _hidden.assign(found.begin(), found.end());
    }

private:
    std::vector<Ref<Renderer>> _hidden;
};

Ref<Light> Sun()
{
    std::vector<Light*> lights;
    FindAll(lights);
    for (auto* light : lights)
        if (!light->Node().Parent())
            return light;
    return {};
}

Material* GroundMaterial()
{
    auto terrain = FindFirst<Terrain>();
    return terrain ? terrain->SharedMaterial().Get() : nullptr;
}

template <class T>
auto Feature()
{
    return [] { return StagedRendererFeatureProvider::GetFromPipeline<T>(); };
}

}

ProfilerToggle LogProfilingDataToggle()
{
    return {&FastProfiler::LogProfilingData, [] { return std::string("Log Profiling Data"); }};
}

ProfilerToggle FrameRateToggle()
{
    auto overlay = std::make_shared<Ref<SceneNode>>();
    return {[=] {
                if (!*overlay)
                {
                    auto* blueprint =
                        Resources::ResourceProvider::Instance().FindAtPath<FramegaugeManager>(FramegaugePath);
                    if (!blueprint)
                        return;
                    *overlay = &Instantiate(blueprint->Node());
                    (*overlay)->SetActive(false);
                }
                (*overlay)->SetActive(!(*overlay)->IsActive());
            },
            [=] { return std::string(*overlay && (*overlay)->IsActive() ? "Hide" : "Show") + " FPS Display"; }};
}

ProfilerToggle ShadowsToggle()
{
    return {[] {
                if (auto sun = Sun())
                    sun->Shadows = sun->Shadows == LightShadows::None ? LightShadows::Hard : LightShadows::None;
            },
            [] {
                constexpr std::string_view names[] = {"None", "Hard", "Soft"};
                auto sun = Sun();
                return "Shadows: " + std::string(names[sun ? int(sun->Shadows) : 0]);
            }};
}

ProfilerToggle CanvasToggle() { return SwitchNode("Canvas: {0}", "Hud"); }
ProfilerToggle WaterToggle() { return SwitchNode("Water: {0}", "Water"); }

// An altar's node stays on: it stands for the altar in the battle.
ProfilerToggle AltarsToggle()
{
    auto hidden = std::make_shared<HiddenRenderers>();
    return {[=] {
                hidden->Press([](auto& found) {
                    VisitAllNodes(false, [&](const SceneNode& node) {
                        if (node.Name().starts_with("Altar"))
                            node.FindComponentsBelow(found);
                        return false;
                    });
                });
            },
            [=] { return Format("Altars: {0}", hidden->Count() == 0); }};
}

ProfilerToggle SkinnedMeshesToggle()
{
    auto hidden = std::make_shared<HiddenRenderers>();
    return {[=] {
                hidden->Press([](auto& found) {
                    std::vector<SkinnedMeshRenderer*> skinned;
                    FindAll(skinned);
                    found.assign(skinned.begin(), skinned.end());
                });
            },
            [=] { return "Skinned Meshes " + (hidden->Count() == 0 ? "Hide" : Format("Show {0}", hidden->Count())); }};
}

ProfilerToggle HideEverythingToggle()
{
    using Streaming::StreamingSpatialPartition;
    return Switch(
        "Hide Everything: {0}", [] { return FindFirst<StreamingSpatialPartition>(); },
        &StreamingSpatialPartition::HideEverything);
}

ProfilerToggle TerrainDrawingToggle()
{
    return Switch("Terrain drawing: {0}", [] { return FindFirst<Terrain>(); }, &Terrain::DrawsHeights);
}

ProfilerToggle TerrainShadowsToggle()
{
    return {[] {
                if (auto* material = GroundMaterial())
                    for (auto keyword : TerrainKeywords)
                        material->Keywords().Set(keyword, true);
            },
            [] {
                auto* material = GroundMaterial();
                auto isOn = [&](std::string_view keyword) { return material && material->Keywords().IsOn(keyword); };
                return Format("Fix Terrain Shadows: shadows {0} lighting {1}", isOn(TerrainKeywords[0]),
                              isOn(TerrainKeywords[1]));
            }};
}

ProfilerToggle TerrainTextureToggle()
{
    using TerrainRT::TerrainRTManager;
    return Switch("TerrainRT: {0}", [] { return FindFirst<TerrainRTManager>(); }, &TerrainRTManager::Rendering);
}

ProfilerToggle TerrainTextureResolutionToggle(int pixelsPerMeter)
{
    auto find = [] { return FindFirst<TerrainRT::TerrainRTManager>(); };
    return {[=] {
                if (auto manager = find())
                    manager->SetPixelsPerMeter(pixelsPerMeter);
            },
            [=] {
                auto manager = find();
                return Format("TerrainRT PpM: {0} cur{1}", pixelsPerMeter, manager ? manager->PixelsPerMeter() : 0);
            }};
}

ProfilerToggle WaterQualityToggle()
{
    return {[] { GlobalShaderKeywords().Set(WaterRefraction, !GlobalShaderKeywords().IsOn(WaterRefraction)); },
            [] { return Format("Water Refraction: {0}", GlobalShaderKeywords().IsOn(WaterRefraction)); }};
}

ProfilerToggle PostEffectsToggle()
{
    auto areOn = std::make_shared<bool>(true);
    return {[=] {
                *areOn = !*areOn;
                if (auto haze = Feature<Zarvik::ZarvikRenderFeature>()())
                    haze->Enable(*areOn);
                if (auto vignette = Feature<VignetteAndDamage::VignetteAndDamageRenderFeature>()())
                    vignette->SetVignettePower(*areOn ? 1 : 0);
            },
            [=] { return Format("PostEffects: {0}", *areOn); }};
}

ProfilerToggle BloomToggle()
{
    using Bloom::FastBloomRenderFeature;
    return Switch("Bloom: {0}", Feature<FastBloomRenderFeature>(), &FastBloomRenderFeature::IsEnabled);
}

ProfilerToggle BloomQuadsToggle()
{
    auto find = Feature<Bloom::FastBloomRenderFeature>();
    return {[=] {
                if (auto bloom = find())
                    bloom->Settings.ShowQuads = !bloom->Settings.ShowQuads;
            },
            [=] {
                auto bloom = find();
                return Format("Bloom Show Quads: {0}", bloom && bloom->Settings.ShowQuads);
            }};
}

// Between the pipeline's own scale and the screen's. It says which one comes next.
ProfilerToggle RenderScaleToggle()
{
    auto previous = std::make_shared<std::optional<float>>();
    return {[=] {
                auto* pipeline = RenderPipelineAsset::Active.Get();
                if (!pipeline)
                    return;
                const float scale = previous->value_or(1);
                *previous = *previous ? std::nullopt : std::optional(pipeline->RenderScale);
                pipeline->RenderScale = scale;
            },
            [=] { return Format("RenderScale: {0}", previous->value_or(1)); }};
}

ProfilerToggle OpaqueTextureToggle()
{
    return {[] {
                if (auto* pipeline = RenderPipelineAsset::Active.Get())
                    pipeline->HasOpaqueTexture = !pipeline->HasOpaqueTexture;
            },
            [] { return Format("Opaque Texture: {0}", !RenderPipelineAsset::ActiveOrDefault().HasOpaqueTexture); }};
}

}
