#include "config/content_checks.h"

#include "config/scenarios/death_zone_config.h"
#include "config/scenarios/game_mode_config.h"
#include "config/scenarios/scenario_config.h"
#include "engine/assets/content_checks.h"
#include "engine/base/format.h"

namespace Mechanic
{

using namespace Battle::Impl::Shared::Configs;
using Lib::Engine::ContentInspection;
using Lib::Engine::Format;

static void CheckIntervals(ContentInspection& content, const ScenarioConfig& scenario, const std::string& member,
                           const std::vector<ScenarioConfig::DropInterval>& intervals)
{
    for (std::size_t i = 0; i < intervals.size(); ++i)
    {
        auto& [min, max, table] = intervals[i];
        if (!table)
            content.Report(scenario, Format("{0}[{1}].Table", member, i), "a drop table", "none");
        if (max < min)
            content.Report(scenario, Format("{0}[{1}]", member, i), "Min up to Max", Format("{0} to {1}", min, max));
        for (std::size_t j = i + 1; j < intervals.size(); ++j)
            if (max >= intervals[j].Min && intervals[j].Max >= min)
                content.Report(scenario, member, "intervals that do not overlap",
                               Format("Intervals {0} and {1} intersect!", i, j));
    }
}

static void CheckScenarios(ContentInspection& content)
{
    content.ForEach<ScenarioConfig>([&](ScenarioConfig& scenario) {
        auto& drops = scenario.DropConfig;
        CheckIntervals(content, scenario, "DropConfig.AnySourceIntervals", drops.AnySourceIntervals);
        CheckIntervals(content, scenario, "DropConfig.BotIntervals", drops.BotIntervals);
        for (std::size_t i = 0; i < drops.DropTableOverrides.size(); ++i)
            CheckIntervals(content, scenario, Format("DropConfig.DropTableOverrides[{0}].Intervals", i),
                           drops.DropTableOverrides[i].Intervals);
    });
    // one place is always a human's
    content.ForEach<GameModeConfig>([&](GameModeConfig& mode) {
        for (auto* scenario : mode.AuthoredScenarios())
            if (auto bots = static_cast<std::int64_t>(scenario->PlannedBots()); bots < mode.MaxPlayers - 1)
                content.Report(mode, "", Format("{0} bots in scenario {1}", mode.MaxPlayers - 1, scenario->Name()),
                               Format("{0}", bots));
    });
    content.ForEach<DeathZoneConfig>([&](DeathZoneConfig& zone) {
        if (zone.StatesCount() < 2)
            content.Report(zone, "StableStages", "at least 2 stages", Format("{0}", zone.StatesCount()));
    });
}

void AddScenarioChecks() { Lib::Engine::ContentChecks::Add("scenarios", &CheckScenarios); }

}
