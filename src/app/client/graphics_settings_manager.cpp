#include "app/client/graphics_settings_manager.h"

#include "client/presentation/features/fast_bloom.h"
#include "config/game_config/game_config.h"
#include "engine/animation/skinned_mesh_renderer.h"
#include "engine/loop/application.h"
#include "engine/render/render_pipeline.h"
#include "engine/render/shader_values.h"
#include "engine_support/rendering/renderer_features.h"
#include "meta/names.h"

namespace App::Client
{

using namespace Lib::Engine;
using Mechanic::Meta::CurrentConfig;
using Mechanic::Settings::Model::GraphicsQualityTier;

static void ApplyFrameRate(bool isHigh)
{
    SetVerticalSyncCount(isHigh ? 1 : 2);
    SetTargetFrameRate(isHigh ? 60 : 30);
}

void GraphicsSettingsManager::Initialize()
{
    _unsubscriber.UnsubscribeAll();
    _unsubscriber.Add(_settings.GraphicsQuality.Follow({this, &GraphicsSettingsManager::OnQualityChanged}));
    _unsubscriber.Add(_settings.HighFps.Follow(&ApplyFrameRate));
    OnQualityChanged(_settings.GraphicsQuality);
    ApplyFrameRate(_settings.HighFps);
}

void GraphicsSettingsManager::OnQualityChanged(GraphicsQualityTier)
{
    if (!_isInMeta)
        ChangeGraphicsSettingsToBattle();
}

void GraphicsSettingsManager::ChangeGraphicsSettingsToBattle()
{
    _isInMeta = false;
    const auto* ofTier = CurrentConfig().GeneralConfig.BattleRenderPipelineAssets.Find(_settings.GraphicsQuality);
    const auto pipeline = RenderPipelineAsset::Active = ofTier ? *ofTier : nullptr;
    if (auto bloom = StagedRendererFeatureProvider::GetFromPipeline<Battle::Graphics::Bloom::FastBloomRenderFeature>())
        bloom->IsEnabled = _settings.GraphicsQuality.Value() == GraphicsQualityTier::VeryGood;
    GlobalShaderKeywords().Set("WATER_REFRACTION", pipeline && pipeline->HasOpaqueTexture);
    SkinnedMeshRenderer::MostWeights = 2;
}

void GraphicsSettingsManager::ChangeGraphicsSettingsToMeta()
{
    _isInMeta = true;
    RenderPipelineAsset::Active = CurrentConfig().GeneralConfig.MetaRenderPipelineAsset;
    SkinnedMeshRenderer::MostWeights = 4;
}

}
