#include "config/scenarios/death_zone_config.h"

#include "battle/abilities/effects/effect_config.h"
#include "engine/base/checked.h"
#include "engine/describe/type_builder.h"

#include <algorithm>
#include <cmath>

namespace Mechanic::Battle::Impl::Shared::Configs
{

EffectConfig* DeathZoneStage::GetEffectConfig() const { return _effectConfig.Config(); }

const DeathZoneStage& DeathZoneConfig::GetDeathZoneStage(std::int32_t i) const
{
    return Lib::Engine::At(StableStages, i);
}

Lib::Engine::Resources::ResourceId<EffectConfig> DeathZoneConfig::GetDeathZoneEffectId(std::int32_t i) const
{
    return GetDeathZoneStage(i)._effectConfig.Id();
}

void DeathZoneConfig::CompleteStages()
{
    if (!StableStages.empty())
        StableStages.back().Radius = StableStages.back().ShiftFactor = 0;

    OverallTime = 0;
    auto previousRadius = MaxRadius;
    std::uint32_t category = 0;
    for (auto& stage : StableStages)
    {
        stage.RadiusChange = std::abs(stage.Radius - previousRadius);
        previousRadius = stage.Radius;
        OverallTime += stage.ChangeTime + stage.PauseTime;
        // loot never gets worse
        category = stage.LootDropCategory = std::max(stage.LootDropCategory, category);
        stage.ChangeAnnouncementTime = std::max(0.0f, std::min(stage.ChangeAnnouncementTime, stage.ChangeTime));
    }
}

void DeathZoneStage::Describe(Lib::Engine::TypeBuilder<DeathZoneStage>& type)
{
    type.Define({
        FIELD(PauseTime, .Tooltip = "Pause duration of this stage."),
        FIELD(ChangeAnnouncementTime, .Tooltip = "Seconds before ChangeTime to notify players."),
        FIELD(ChangeTime, .Tooltip = "Duration of transition to the next stage."),
        FIELD(Radius, .Tooltip = "Radius of this stage."),
        FIELD(RadiusChange),
        FIELD(_effectConfig, .Former = "EffectConfig"),
        FIELD(ShiftFactor),
        FIELD(LootDropCategory),
    });
}

void DeathZoneConfig::Describe(Lib::Engine::TypeBuilder<DeathZoneConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig>({
        FIELD(MaxRadius),
        FIELD(OverallTime),
        FIELD(StableStages),
    });
    type.Prepare<&DeathZoneConfig::CompleteStages>();
}

}
