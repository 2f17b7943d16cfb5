/*
 * Rolls drop tables and edits their entries. CalculateDrop starts at depth 0 and Roll passes each
 * entry that counts to Add, which asks LootOf for the loot; a nested table is rolled in turn and
 * appends to the same list of results. Entries without a member stand for "no drop" and take part
 * in the draw by their weight. After loading, WrapItems turns bare configs into AB references, so
 * that a roll can pick the variant in use.
 */
#include "config/loot/loot_drop_table.h"

#include "config/ab/migration_storage.h"
#include "config/classes/player_class_config.h"
#include "config/items/item_color_config.h"
#include "config/loot/loot_config.h"
#include "config/loot/plain_drops.h"
#include "core/logging/debug_logger.h"
#include "core/math/weighted_random_roll.h"
#include "engine/base/format.h"
#include "engine/base/random.h"
#include "engine/describe/type_builder.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::Format;
using Lib::Engine::Logging::DebugLogger;
using Lib::Engine::Mathematics::WeightedRandomRoll;

namespace
{

// A reference gives its variant in use, which may be none. All other loot gives itself.
const ILootDrop* InUse(const ILootDrop& loot)
{
    // Config() is asked at each roll and not stored, so the result follows the variant in use at
    // that moment.
    if (auto* config = dynamic_cast<const ABLootConfig*>(&loot))
        return config->Config();
    if (auto* color = dynamic_cast<const ABItemColorConfig*>(&loot))
        return color->Config();
    if (auto* playerClass = dynamic_cast<const ABPlayerClassConfig*>(&loot))
        return playerClass->Config();
    // Plain drops end here, and so does a bare config that was added after loading: it gives
    // itself, with no choice of variant.
    return &loot;
}

// What the entry gives by itself, or none. A nested table goes to `open`.
template <class Open>
const ILootDrop* LootOf(const LootDropTable::ADropItem& item, int depth, Open open)
{
    // A no-drop entry: it can win the draw of its group and then adds nothing.
    if (!item.Item)
        return nullptr;

    // This test has to come before the one for ILootDrop. ABLootDropTable is not an ILootDrop and
    // would be logged as unknown.
    if (auto* table = dynamic_cast<const ABLootDropTable*>(item.Item.get()))
    {
        // Tables may contain each other, and the limit ends such a circle. Only this entry is
        // lost; the rest of the roll goes on.
        if (depth >= LootDropTable::MAX_DEPTH)
            DebugLogger::LogError("Max DropTable depth reached");
        else if (auto* variant = table->Config())
            open(*variant);
        // Null although the nested table may have given loot, as that went into the results
        // through `open`.
        return nullptr;
    }

    if (auto* loot = dynamic_cast<const ILootDrop*>(item.Item.get()))
        return InUse(*loot);
    DebugLogger::LogError("Unknown ILootDropTableMember");
    return nullptr;
}

// Replaces a member of type Config by a Reference to it and tells whether it did. Where the type
// doesn't fit, the member stays as it was, so calls can be chained until one succeeds.
template <class Reference, class Config>
bool Wrap(std::shared_ptr<ILootDropTableMember>& member)
{
    auto* config = dynamic_cast<Config*>(member.get());
    if (config)
        member = std::make_shared<Reference>(config);
    return config != nullptr;
}

void WrapInAB(LootDropTable::ADropItem& item)
{
    auto& member = item.Item;
    if (!member || Wrap<ABLootConfig, LootConfig>(member) || Wrap<ABItemColorConfig, ItemColorConfig>(member) ||
        Wrap<ABLootDropTable, LootDropTable>(member) || Wrap<ABPlayerClassConfig, PlayerClassConfig>(member))
        return;

    // what else there is has no variants, or is a reference already
    if (dynamic_cast<Lib::Engine::Object*>(member.get()))
    {
        if (!MigrationStorage::InProgress)
            DebugLogger::LogError("Detected ADropItem without AB Wrapping, add your class to LootDropTable.WrapInAB");
        // Recorded during a migration too, when the error above is held back.
        MigrationStorage::Logs.push_back(Lib::Engine::Format("Unexpected drop type {0}", item.Category));
        // The entry itself remains, now as a no-drop one. In a group it keeps its weight, so the
        // chances of the other entries don't shift.
        member = nullptr;
    }
}

}

// Replaces the results of the last roll. They hold bare pointers, for plain drops right to the
// member of an entry, so they are valid only while that member lives.
void LootDropTable::CalculateDrop(std::uint32_t category)
{
    _results.clear();
    Roll(category, 0, _results);
}

// Const, with the list passed in, so that a nested table adds to the caller's results and leaves
// its own alone.
void LootDropTable::Roll(std::uint32_t category, int depth, std::vector<Drop>& results) const
{
    // The category is an upper bound: a roll for 2 admits entries of 0, 1 and 2, but not of 3.
    auto counts = [&](const ADropItem& item) { return item.Category <= category; };

    for (auto& item : _alwaysDrops)
        if (counts(item))
            Add(item, category, depth, results);
    // At most one entry per group; a group that yields none is passed over.
    for (auto& group : _groups)
        if (auto* item = WeightedRandomRoll::Roll(group, counts))
            Add(*item, category, depth, results);
}

void LootDropTable::Add(const ADropItem& item, std::uint32_t category, int depth, std::vector<Drop>& results)
{
    auto* loot = LootOf(item, depth, [&](const LootDropTable& table) { table.Roll(category, depth + 1, results); });
    if (!loot)
        return;
    // Only plain drops come in amounts. Everything else counts once, whatever its MinCount and
    // MaxCount say.
    const bool isAmount = dynamic_cast<const APlainDrop*>(loot) != nullptr;
    // A MaxCount below MinCount is raised to it: 3 and 0 become the bounds 3 and 3.
    results.push_back(
        {loot, isAmount ? Lib::Engine::Random::Int(item.MinCount, std::max(item.MinCount, item.MaxCount)) : 1});
}

// Puts everything that the table can give into the results, once per entry. Weights, categories
// and amounts play no part, and loot that stands in two entries appears twice.
void LootDropTable::SetAllPossibleLootToDrop()
{
    std::vector<const ILootDrop*> all;
    CollectAllPossibleDrops(all, 0);
    _results.clear();
    for (auto* loot : all)
        _results.push_back({loot, 1});
}

void LootDropTable::CollectAllPossibleDrops(std::vector<const ILootDrop*>& result, int depth) const
{
    auto collect = [&](const ADropItem& item) {
        auto* loot = LootOf(item, depth + 1,
                            [&](const LootDropTable& table) { table.CollectAllPossibleDrops(result, depth + 1); });
        if (loot)
            result.push_back(loot);
    };
    // Groups come first here, while a roll begins with the entries that always drop.
    for (auto& group : _groups)
        std::ranges::for_each(group, collect);
    std::ranges::for_each(_alwaysDrops, collect);
}

// Empties the entries only; the results of the last roll stay until the next one.
void LootDropTable::Clear()
{
    _alwaysDrops.clear();
    _groups.clear();
}

void LootDropTable::SetGroupsCount(std::size_t count)
{
    // Groups are only ever added here. A smaller count is refused, since it would throw entries
    // away; new groups start empty, which HasEmptyGroups reports.
    if (count < _groups.size())
        DebugLogger::LogError(Format("LootDropTable already uses more groups than {0}", count));
    else
        _groups.resize(count);
}

bool LootDropTable::HasEmptyGroups() const
{
    return std::ranges::any_of(_groups, [](auto& group) { return group.empty(); });
}

void LootDropTable::AddDropItem(DropItem item, std::size_t group)
{
    // Groups must be filled without gaps. With two of them, 0 and 1 are extended, 2 opens a new
    // one, and 3 is logged and the item dropped.
    if (group > _groups.size())
    {
        DebugLogger::LogError("Trying to add sparse group to a LootDropTable");
        return;
    }
    if (group == _groups.size())
        AddGroup();
    _groups[group].push_back(std::move(item));
}

void LootDropTable::AddDropItem(std::shared_ptr<ILootDropTableMember> member, std::uint32_t weight, std::size_t group,
                                std::uint32_t category)
{
    DropItem item;
    item.Category = category;
    item.Item = std::move(member);
    item.Weight = weight;
    AddDropItem(std::move(item), group);
}

LootDropTable::DropItem* LootDropTable::FindNoDropItem(std::size_t group, std::uint32_t category)
{
    // The category must match exactly, unlike in a roll, so a group can have one no-drop entry for
    // each category. The pointer is valid until the group changes.
    if (GroupExists(group))
        for (auto& item : _groups[group])
            if (!item.Item && item.Category == category)
                return &item;
    return nullptr;
}

void LootDropTable::AddNoDropItem(std::uint32_t weight, std::size_t group, std::uint32_t category)
{
    // Refuses a second entry for the same category, whereas SetNoDropItem would change the weight
    // of the first.
    if (FindNoDropItem(group, category))
        DebugLogger::LogError("Adding no-drop item to a group that already has it");
    else
        AddDropItem(nullptr, weight, group, category);
}

void LootDropTable::SetNoDropItem(std::uint32_t weight, std::size_t group, std::uint32_t category)
{
    // Weight 0 means no such entry at all. For a group that doesn't exist this logs an error,
    // while another weight can open the next group.
    if (weight == 0)
        RemoveNoDropItem(group, category);
    else if (auto* item = FindNoDropItem(group, category))
        item->Weight = weight;
    else
        AddDropItem(nullptr, weight, group, category);
}

void LootDropTable::RemoveNoDropItem(std::size_t group, std::uint32_t category)
{
    // Erases all matches, even if loaded data holds several for this category.
    if (GroupExists(group))
        std::erase_if(_groups[group], [&](auto& item) { return !item.Item && item.Category == category; });
    else
        DebugLogger::LogError("Removing no-drop item from a non-existent group");
}

void LootDropTable::AddAlwaysDropItem(std::shared_ptr<ILootDropTableMember> member, std::uint32_t category)
{
    DropItemWeightless item;
    item.Category = category;
    item.Item = std::move(member);
    AddAlwaysDropItem(std::move(item));
}

// Runs over the loaded entries only. The Add methods don't wrap, so code that adds a config later
// should pass a reference if variants matter.
void LootDropTable::WrapItems()
{
    for (auto& item : _alwaysDrops)
        WrapInAB(item);
    for (auto& group : _groups)
        for (auto& item : group)
            WrapInAB(item);
}

void LootDropTableCategory::Describe(Lib::Engine::TypeBuilder<LootDropTableCategory>& type)
{
    type.Define<Lib::Engine::Asset>({FIELD(_metaUid)});
}

void LootDropTable::ADropItem::Describe(Lib::Engine::TypeBuilder<ADropItem>& type)
{
    type.Define({
        FIELD(Category),
        FIELD(Item),
        FIELD(MinCount),
        FIELD(MaxCount),
    });
}

void LootDropTable::DropItem::Describe(Lib::Engine::TypeBuilder<DropItem>& type)
{
    type.Define<ADropItem>({FIELD(Weight)});
}

void LootDropTable::DropItemWeightless::Describe(Lib::Engine::TypeBuilder<DropItemWeightless>& type)
{
    type.Define<ADropItem>({});
}

void LootDropTable::Describe(Lib::Engine::TypeBuilder<LootDropTable>& type)
{
    // _results is not listed, as the outcome of a roll is no part of the asset.
    type.Define<Lib::Engine::Asset, ILootDropTableMember, IABConfig>({
        FIELD(_alwaysDrops),
        FIELD(_groups),
        FIELD(_metaUid),
        FIELD(_category),
        FIELD(_excludeOwnedUnique,
              .Tooltip = "exclude items which cannot be given to player (already owned or not-applicable) when "
                         "selecting random one from group"),
        FIELD(_value),
    });
    // Entries can be wrapped only once they are filled in, hence after loading.
    type.AfterLoad<&LootDropTable::WrapItems>();
}

}
