#pragma once

#include "config/forward.h"
#include "engine/assets/asset.h"
#include "engine/base/date_time.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// Short competitions against scripted competitors.
class MicroLeagueConfig : public Lib::Engine::Asset
{
public:
    // The crate for these places, both included; the first place is 1.
    struct RewardInterval
    {
        std::int32_t From = 0;
        std::int32_t To = 0;
        CrateConfig* Crate = nullptr;

        bool InRange(std::int32_t place) const { return From <= place && place <= To; }
        std::string ToString() const;

        static void Describe(Lib::Engine::TypeBuilder<RewardInterval>& type);
    };

    std::int32_t DurationHours = 0;
    std::int32_t PlayerCount = 0; // the rivals that a client asks for
    std::vector<MicroLeague::ScenarioConfig*> Scenarios;
    std::vector<MicroLeague::ScenarioConfig*> ObligatoryScenarios; // in every competition
    std::vector<RewardInterval> Rewards;                           // ascending

    Lib::Engine::TimeSpan Duration() const;
    // none for places without a reward
    CrateConfig* GetRewardForPlace(std::int32_t place) const;
    // By the name of its file; none for an unknown one.
    MicroLeague::ScenarioConfig* GetScenarioByName(std::string_view scenarioName) const;

    static void Describe(Lib::Engine::TypeBuilder<MicroLeagueConfig>& type);
};

}
