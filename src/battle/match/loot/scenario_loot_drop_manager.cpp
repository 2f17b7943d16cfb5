/*
 * Replaces drop tables by matching running kill counts against the intervals of a scenario. The
 * count for any source goes up first and its match wins; only without one does the count of the
 * table or of the bots go up.
 */
#include "battle/match/loot/scenario_loot_drop_manager.h"

#include "config/loot/loot_drop_table.h"

#include <algorithm>
#include <vector>

namespace Mechanic::Battle::Impl::Server::Loot
{

using Shared::Configs::LootDropTable;
using Shared::Configs::ScenarioConfig;

// Where intervals overlap, the first in the list wins.
static LootDropTable* TryFindByIntervals(const std::vector<ScenarioConfig::DropInterval>& intervals, std::int32_t count)
{
    auto found = std::ranges::find_if(intervals, [&](auto& interval) { return interval.Contains(count); });
    return found == intervals.end() ? nullptr : found->Table.Config();
}

ScenarioLootDropManager::ScenarioLootDropManager(const ScenarioConfig::DropOverrides& config) : _config(config)
{
    // A table listed twice keeps its first entry. The map stores pointers into the config, not
    // copies.
    for (auto& entry : config.DropTableOverrides)
        _dropTableInfoMap.emplace(entry.DropTable.Config(), DropTableInfo{&entry});
}

LootDropTable& ScenarioLootDropManager::ProcessDropOverrideForTable(LootDropTable& table)
{
    if (auto* replacement = ProcessAnySourceOverride())
        return *replacement;

    auto found = _dropTableInfoMap.find(&table);
    if (found == _dropTableInfoMap.end())
        return table;

    auto& info = found->second;
    // Raised before the lookup, so the first counted kill asks for 1, not 0.
    auto* replacement = TryFindByIntervals(info.Override->Intervals, ++info.Counter);
    return replacement ? *replacement : table;
}

LootDropTable* ScenarioLootDropManager::ProcessDropOverrideForPlayer(bool isBot)
{
    // Humans leave before the count for any source, so their deaths use up none of its numbers.
    if (!isBot)
        return nullptr;
    if (auto* replacement = ProcessAnySourceOverride())
        return replacement;
    return TryFindByIntervals(_config.BotIntervals, ++_botCounter);
}

LootDropTable* ScenarioLootDropManager::ProcessAnySourceOverride()
{
    return TryFindByIntervals(_config.AnySourceIntervals, ++_anySourceCounter);
}

}
