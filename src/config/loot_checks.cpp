#include "config/content_checks.h"

#include "config/items/item_config.h"
#include "config/loot/loot_config.h"
#include "config/loot/player_loot_drop_table.h"
#include "engine/assets/content_checks.h"
#include "engine/base/engine_log.h"
#include "engine/base/format.h"
#include "engine_support/scene/ab_parsing.h"

#include <algorithm>

namespace Mechanic
{

using namespace Battle::Impl::Shared::Configs;
using Lib::Engine::ABParsing;
using Lib::Engine::ContentInspection;
using Lib::Engine::EngineLog;
using Lib::Engine::Format;

// Rolls of a table that holds itself would never end. They are cut off at this depth.
static bool LeadsTo(const LootDropTable& table, const LootDropTable::ADropItem& item, int depth = 0)
{
    auto* reference = dynamic_cast<const ABLootDropTable*>(item.Item.get());
    auto* inner = reference ? reference->DefaultConfig() : nullptr;
    if (!inner || inner == &table || depth == LootDropTable::MAX_DEPTH)
        return inner == &table;
    const auto leads = [&](auto& deeper) { return LeadsTo(table, deeper, depth + 1); };
    return std::ranges::any_of(inner->AlwaysDrops(), leads) ||
           std::ranges::any_of(inner->Groups(), [&](auto& group) { return std::ranges::any_of(group, leads); });
}

static void CheckEntry(ContentInspection& content, const LootDropTable& table, const std::string& member,
                       const LootDropTable::ADropItem& item)
{
    if (item.MinCount > item.MaxCount)
        content.Report(table, member, Format("MinCount up to MaxCount {0}", item.MaxCount),
                       Format("{0}", item.MinCount));
    if (LeadsTo(table, item))
        content.Report(table, member, "nothing that holds this table", "a table that does");
}

static void CheckTable(ContentInspection& content, const LootDropTable& table)
{
    for (std::size_t i = 0; i < table.AlwaysDrops().size(); ++i)
    {
        auto& item = table.AlwaysDrops()[i];
        auto member = Format("_alwaysDrops[{0}]", i);
        if (!item.Item)
            content.Report(table, member, "an item", "DropTable AlwaysDrops cannot contain null elements!");
        CheckEntry(content, table, member, item);
    }
    for (std::size_t i = 0; i < table.Groups().size(); ++i)
    {
        auto& group = table.Groups()[i];
        for (std::size_t j = 0; j < group.size(); ++j)
            CheckEntry(content, table, Format("_groups[{0}][{1}]", i, j), group[j]);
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
    // one that was copied with another's name would drop as the other
    content.ForEach<IItemConfig>([&](IItemConfig& item) {
        if (auto* loot = item.LootConfig(); loot && loot->ItemConfig != &item && !ABParsing::GetABFlag(item))
            content.Report(item, "_lootConfig", "loot that gives this item", loot->Name());
    });
}

void AddLootChecks() { Lib::Engine::ContentChecks::Add("loot", &CheckLoot); }

}
