#include "config/content_checks.h"

#include "config/items/item_config.h"
#include "config/loot/loot_config.h"
#include "config/loot/player_loot_drop_table.h"
#include "engine/assets/content_checks.h"
#include "engine/base/engine_log.h"
#include "engine/base/format.h"

#include <algorithm>

namespace Mechanic
{

using namespace Battle::Impl::Shared::Configs;
using Lib::Engine::ContentInspection;
using Lib::Engine::EngineLog;
using Lib::Engine::Format;

static void CheckCounts(ContentInspection& content, const LootDropTable& table, const std::string& member,
                        const LootDropTable::ADropItem& item)
{
    if (item.MinCount > item.MaxCount)
        content.Report(table, member, Format("MinCount up to MaxCount {0}", item.MaxCount),
                       Format("{0}", item.MinCount));
}

// One that holds itself goes on for ever.
static bool IsTooDeep(const LootDropTable& table, int depth)
{
    const auto goesOn = [&](const LootDropTable::ADropItem& item) {
        auto* inner = dynamic_cast<const ABLootDropTable*>(item.Item.get());
        return inner && *inner && (depth == LootDropTable::MAX_DEPTH || IsTooDeep(*inner->DefaultConfig(), depth + 1));
    };
    return std::ranges::any_of(table.AlwaysDrops(), goesOn) ||
           std::ranges::any_of(table.Groups(), [&](auto& group) { return std::ranges::any_of(group, goesOn); });
}

static void CheckTable(ContentInspection& content, const LootDropTable& table)
{
    if (IsTooDeep(table, 0))
        content.Report(table, "", Format("at most {0} tables in each other", LootDropTable::MAX_DEPTH), "more");
    for (std::size_t i = 0; i < table.AlwaysDrops().size(); ++i)
    {
        auto& item = table.AlwaysDrops()[i];
        auto member = Format("_alwaysDrops[{0}]", i);
        if (!item.Item)
            content.Report(table, member, "an item", "DropTable AlwaysDrops cannot contain null elements!");
        CheckCounts(content, table, member, item);
    }
    for (std::size_t i = 0; i < table.Groups().size(); ++i)
    {
        auto& group = table.Groups()[i];
        for (std::size_t j = 0; j < group.size(); ++j)
            CheckCounts(content, table, Format("_groups[{0}][{1}]", i, j), group[j]);
        if (auto count = std::ranges::count_if(group, [](auto& item) { return !item.Item; }); count > 1)
            EngineLog::Warning("DropTable {0} group #{1} has {2} null drop items. Consider combining into one.",
                               table.Name(), i, count);
    }
}

static void CheckPlayerTable(ContentInspection& content, const PlayerLootDropTable& table)
{
    for (std::size_t i = 0; i < table.DropGroups.size(); ++i)
    {
        auto& intervals = table.DropGroups[i].RewardPerVictimsKills;
        for (std::size_t j = 0; j < intervals.size(); ++j)
        {
            constexpr int most = PlayerLootDropTable::MAX_PLAYER_KILLS;
            auto report = [&](std::string mistake) {
                content.Report(table, Format("DropGroups[{0}].RewardPerVictimsKills[{1}]", i, j),
                               Format("kills within 0 to {0}", most), std::move(mistake));
            };
            if (intervals[j].To < intervals[j].From)
                report("From cannot be greater than To.");
            else if (intervals[j].To > most)
                report(Format("To cannot be greater than {0}", most));
        }
    }
}

static void CheckLoot(ContentInspection& content)
{
    content.ForEach<LootDropTable>([&](LootDropTable& table) { CheckTable(content, table); });
    content.ForEach<PlayerLootDropTable>([&](PlayerLootDropTable& table) { CheckPlayerTable(content, table); });
    content.ForEach<LootConfig>([&](LootConfig& loot) {
        if (!loot.ItemConfig)
            content.Report(loot, "_itemConfig", "an item", "none");
        else if (loot.IsInteractive() && !loot.ItemConfig->Sprite())
            content.Report(loot, "_itemConfig", "an item with a sprite, for its icon", loot.ItemConfig->Name());
    });
}

void AddLootChecks() { Lib::Engine::ContentChecks::Add("loot", &CheckLoot); }

}
