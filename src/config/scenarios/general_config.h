#pragma once

#include "battle/foundation/factory/static_data.h"
#include "config/app_settings/graphics_quality_tier.h"
#include "engine/assets/ref.h"
#include "engine/base/ordered_map.h"
#include "engine/base/vectors.h"
#include "engine/describe/forward.h"

#include <cstdint>

namespace Lib::Engine
{

class RenderPipelineAsset;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

// Settings of all battles; a part of the root config. Times are in seconds.
struct GeneralConfig
{
    // how meta screens are drawn, and battles on better and worse devices
    Lib::Engine::Ref<Lib::Engine::RenderPipelineAsset> MetaRenderPipelineAsset;
    Lib::Engine::Map<Settings::Model::GraphicsQualityTier, Lib::Engine::Ref<Lib::Engine::RenderPipelineAsset>>
        BattleRenderPipelineAssets;

    Lib::Engine::Vector2 MapSize{1200, 1200};
    float AutoDeployTime = 40; // for players who have chosen no start position
    float InterestRadius = 15;
    float MinimapInterestRadius = 40;
    float MobGroupAggroRadius = 6;
    float BotsBossGroupRadius = 6;
    float BotsDefendKnockedTeammateRadius = 10;
    float AutoAimRadius = 8;
    float TargetingSpoilerPauseTime = 0.15f;
    float RotateToAutoAimPauseTime = 0.075f;
    bool MobileClientSidePredictionInterpolation = false;
    float ScreenArrowRadius = 10; // of the arrows that point to things off screen
    float HealthPerBar = 1000;    // in one segment of a health bar
    std::int32_t MaxLOD = 4;
    bool IsLODIncreasedByFPSDrop = true;
    std::int32_t MaxLODIncreaseByFPSDrop = 4;
    float MaxLODFPSDropRatio = 0.4f; // gives the largest raise
    float RefreshRate = 0.5f;
    float FixedTimestep = 0.066f;
    float MaximumAllowedTimestep = 0.198f;

    // The same for both sides, and what each side keeps in its world.
    SharedGlobalSettings GetSharedComponent() const;
    ServerGlobalSettingsComponent GetServerComponent() const;
    ClientGlobalSettingsComponent GetClientComponent() const;

    // Gives the frame loop its steps.
    void SetTimeSteps() const;

    static void Describe(Lib::Engine::TypeBuilder<GeneralConfig>& type);
};

}
