/*
 * Shows as text tables what a config leads to. One preview rolls a drop table many times and
 * counts the loot, the other adds up a competitor's league points over time. Both find their
 * configs through FindConfig, which searches all the content for the class and refuses a name that
 * fits several.
 */
#include "tools/config_import/previews.h"

#include "config/loot/loot_drop_table.h"
#include "config/meta/league_config.h"
#include "config/scenarios/micro_league_scenario_config.h"
#include "engine/assets/content_checks.h"
#include "engine/describe/members.h"
#include "tools/config_import/import_utils.h"

#include <fmt/format.h>

namespace App::ConfigImport
{

using namespace Lib::Engine;
using namespace Mechanic::Battle::Impl::Shared::Configs;

// The name may be the end of the address, as "Gold:Contents". Without one, the first of its class.
template <class T>
static T& FindConfig(AssetStore& content, std::string_view name)
{
    std::vector<T*> found;
    ContentInspection(content, {}).ForEach<T>([&](T& config) {
        // The slash on both sides makes the name match whole parts of an address: "Gold" fits
        // "Loot/Gold" but not "Loot/OldGold". A full address matches too.
        if (name.empty() || config.Name() == name ||
            ("/" + content.ReferenceTo(config)).ends_with("/" + std::string(name)))
            found.push_back(&config);
    });
    if (found.empty())
        throw ImportError(Format("There is no {0} {1}", TypeOf<T>().Name, name));
    if (found.size() > 1 && !name.empty())
        throw ImportError(
            Format("{0} names both {1} and {2}", name, content.ReferenceTo(*found[0]), content.ReferenceTo(*found[1])));
    return *found.front();
}

std::string TestDrop(AssetStore& content, std::string_view table, std::uint32_t category, std::int32_t rolls)
{
    auto& config = FindConfig<LootDropTable>(content, table);
    std::map<std::string, std::int64_t> counts;
    for (std::int32_t roll = 0; roll < rolls; ++roll)
    {
        config.CalculateDrop(category);
        // Each drop counts, so a roll that gives two things adds to two lines, and the
        // percentages, which are shares of the rolls, can add up to more than 100.
        for (auto& drop : config.Results())
        {
            auto* asset = dynamic_cast<const Asset*>(drop.Loot);
            // Loot that is no asset has no name of its own, and is counted under its class.
            ++counts[asset ? asset->Name() : WholeOf(*drop.Loot).Class->Name];
        }
        if (config.Results().empty())
            ++counts["(nothing)"];
    }

    // A multimap, so that loot with equal counts isn't lost. Such lines stay in the order of their
    // names, in which they are inserted.
    std::multimap<std::int64_t, std::string, std::greater<>> byCount;
    for (auto& [name, count] : counts)
        byCount.emplace(count, name);

    std::string text;
    for (auto& [count, name] : byCount)
        text += fmt::format("{:8} {:7.2f} %  {}\n", count, 100.0 * double(count) / rolls, name);
    return text;
}

std::string ShowGraph(AssetStore& content, std::string_view competitor, std::string_view league,
                      std::int32_t offsetMinutes)
{
    auto& first = FindConfig<LeagueConfig>(content, league).Leagues.at(0);
    // The gain of 0 adds a line at minute 1440 with the points reached by then, even if no battle
    // falls on it. The map puts the battles in order of time.
    std::multimap<TimeSpan, std::int32_t> gains{{TimeSpan::FromDays(1), 0}};
    for (auto& battle : FindConfig<MicroLeague::ScenarioConfig>(content, competitor)
                            .BattlesWithOffset(TimeSpan::FromMinutes(offsetMinutes), 0))
        gains.emplace(battle.Time, first.GetPoints(battle.Place));

    std::string text = " minute  points\n";
    // The points are a running sum: gains of 10, 0 and 5 print as 10, 10 and 15.
    for (std::int32_t points = 0; auto [time, gain] : gains)
        text += fmt::format("{:7.0f} {:7}\n", time.TotalMinutes(), points += gain);
    return text;
}

}
