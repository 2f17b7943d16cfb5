#include "config/content_checks.h"

#include "config/content_variants.h"
#include "config/meta/league_config.h"
#include "config/scenarios/death_zone_config.h"
#include "config/scenarios/game_mode_config.h"
#include "config/scenarios/scenario_config.h"
#include "engine/base/format.h"

#include <set>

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

// One place is always a human's. Variants of a scenario are played by the same modes.
static void CheckBots(ContentInspection& content)
{
    content.ForEach<GameModeConfig>([&](GameModeConfig& mode) {
        for (auto* scenario : mode.AuthoredScenarios())
            ForEachVariant(content, *scenario, [&](ScenarioConfig& variant) {
                if (auto bots = static_cast<std::int64_t>(variant.PlannedBots()); bots < mode.MaxPlayers - 1)
                    content.Report(mode, "", Format("{0} bots in scenario {1}", mode.MaxPlayers - 1, variant.Name()),
                                   Format("{0}", bots));
            });
    });
}

// A scenario for a league that no ladder has would never be played.
static void CheckLeagues(ContentInspection& content)
{
    std::set<std::string> leagues;
    content.ForEach<LeagueConfig>([&](LeagueConfig& ladder) {
        for (auto& league : ladder.Leagues)
            leagues.insert(league.MetaUid);
    });
    content.ForEach<ScenarioConfig>([&](ScenarioConfig& scenario) {
        if (!leagues.empty() && !scenario.LeagueMetaUid.empty() && !leagues.contains(scenario.LeagueMetaUid))
            content.Report(scenario, "LeagueMetaUid", "the id of a league", scenario.LeagueMetaUid);
    });
}

static void CheckScenarios(ContentInspection& content)
{
    content.ForEach<ScenarioConfig>([&](ScenarioConfig& scenario) {
        auto& drops = scenario.DropConfig;
        CheckIntervals(content, scenario, "DropConfig.AnySourceIntervals", drops.AnySourceIntervals);
        CheckIntervals(content, scenario, "DropConfig.BotIntervals", drops.BotIntervals);
        for (std::size_t i = 0; i < drops.DropTableOverrides.size(); ++i)
        {
            auto& [table, intervals] = drops.DropTableOverrides[i];
            auto member = Format("DropConfig.DropTableOverrides[{0}]", i);
            if (!table)
                content.Report(scenario, member + ".DropTable", "a drop table", "none");
            CheckIntervals(content, scenario, member + ".Intervals", intervals);
        }
    });
    CheckBots(content);
    CheckLeagues(content);
    content.ForEach<DeathZoneConfig>([&](DeathZoneConfig& zone) {
        if (zone.StatesCount() < 2)
            content.Report(zone, "StableStages", "at least 2 stages", Format("{0}", zone.StatesCount()));
        float radius = zone.MaxRadius;
        for (std::size_t i = 0; i < zone.StableStages.size(); ++i)
        {
            auto& stage = zone.StableStages[i];
            const auto member = Format("StableStages[{0}]", i);
            content.CheckRange(zone, member + ".Radius", stage.Radius, 0, radius);
            if (!stage._effectConfig)
                content.Report(zone, member + "._effectConfig", "an effect", "none");
            radius = stage.Radius;
        }
    });
}

void AddScenarioChecks() { Lib::Engine::ContentChecks::Add("scenarios", &CheckScenarios); }

}
