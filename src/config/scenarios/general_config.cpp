#include "config/scenarios/general_config.h"

#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"

namespace Mechanic::Settings::Model
{

void Describe(Lib::Engine::EnumBuilder<GraphicsQualityTier>& values)
{
    values.Define({VALUE(NeedToBeDetermined), VALUE(VeryLow), VALUE(Low), VALUE(Medium), VALUE(Good), VALUE(VeryGood)});
}

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

SharedGlobalSettings GeneralConfig::GetSharedComponent() const
{
    return {MapSize, InterestRadius, MinimapInterestRadius, RefreshRate};
}

ServerGlobalSettingsComponent GeneralConfig::GetServerComponent() const { return {GetSharedComponent()}; }

ClientGlobalSettingsComponent GeneralConfig::GetClientComponent() const
{
    return {GetSharedComponent(), ScreenArrowRadius};
}

void GeneralConfig::SetTimeSteps() const
{
    Lib::Engine::Clock::SetFixedStep(FixedTimestep);
    Lib::Engine::Clock::SetLargestFrameStep(MaximumAllowedTimestep);
}

void GeneralConfig::Describe(Lib::Engine::TypeBuilder<GeneralConfig>& type)
{
    type.Define({
        FIELD(MetaRenderPipelineAsset),
        FIELD(BattleRenderPipelineAssets),
        FIELD(MapSize),
        FIELD(AutoDeployTime),
        FIELD(InterestRadius),
        FIELD(MinimapInterestRadius),
        FIELD(MobGroupAggroRadius,
              .Tooltip = "Mobs aggroed on a player aggro all the mobs in this radius on that player. Non-recursive."),
        FIELD(BotsBossGroupRadius,
              .Tooltip = "Not in use. Bots consider not only health of a boss, but mobs around it in this radius."),
        FIELD(BotsDefendKnockedTeammateRadius,
              .Tooltip = "Not in use. Bots start defending knocked ally by attacking any players in this radius."),
        FIELD(AutoAimRadius),
        FIELD(TargetingSpoilerPauseTime),
        FIELD(RotateToAutoAimPauseTime),
        FIELD(MobileClientSidePredictionInterpolation),
        FIELD(ScreenArrowRadius),
        FIELD(HealthPerBar),
        FIELD(MaxLOD),
        FIELD(IsLODIncreasedByFPSDrop),
        FIELD(MaxLODIncreaseByFPSDrop),
        FIELD(MaxLODFPSDropRatio),
        FIELD(RefreshRate),
        FIELD(FixedTimestep),
        FIELD(MaximumAllowedTimestep),
    });
}

}
