#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "engine/assets/asset.h"
#include "engine/base/vectors.h"

#include <cstdint>
#include <limits>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// One safe circle. Times are in seconds.
struct DeathZoneStage
{
    float PauseTime = 0;
    // how long before the change players are told; at most ChangeTime, which it is unless authored
    float ChangeAnnouncementTime = std::numeric_limits<float>::infinity();
    float ChangeTime = 0;
    float Radius = 0;
    float RadiusChange = 0; // from the stage before
    AB<EffectConfig> _effectConfig;
    float ShiftFactor = 0; // how far the centre may move, as a share of RadiusChange
    std::uint32_t LootDropCategory = 0;

    EffectConfig* GetEffectConfig() const;

    static void Describe(Lib::Engine::TypeBuilder<DeathZoneStage>& type);
};

// The stages through which the safe circle shrinks, down to nothing.
class DeathZoneConfig : public Lib::Engine::Asset
{
public:
    float MaxRadius = 0; // before the first stage
    float OverallTime = 0;
    std::vector<DeathZoneStage> StableStages;

    std::int32_t StatesCount() const { return static_cast<std::int32_t>(StableStages.size()); }
    bool IsThereStage(std::int32_t i) const { return i >= 0 && i < StatesCount(); }
    // A stage that isn't there is an IndexError.
    const DeathZoneStage& GetDeathZoneStage(std::int32_t i) const;
    Lib::Engine::Resources::ResourceId<EffectConfig> GetDeathZoneEffectId(std::int32_t i) const;
    static constexpr Lib::Engine::Vector2 GetDeathZoneFirstStageCenter() { return {600, 600}; }

    // Makes the stages fit each other and fills in what follows from them. The content step does so.
    void CompleteStages();

    static void Describe(Lib::Engine::TypeBuilder<DeathZoneConfig>& type);
};

}
