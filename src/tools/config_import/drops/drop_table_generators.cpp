/*
 * Fills drop tables from a list of items: by weight, by the layout of a template, or by a template
 * and the items' grades. Refresh finds or adds the table, clears it and leaves the rest to the
 * Fill of the derived class, which can thus count on an empty table and at least one item. Both
 * template generators share FillGroups and differ in the item they hand out next. ItemFamily takes
 * its keyword from an item's name.
 */
#include "tools/config_import/drops/drop_table_generators.h"

#include "config/loot/loot_config.h"
#include "engine/base/engine_log.h"
#include "tools/config_import/import_utils.h"

namespace App::ConfigImport
{

using Mechanic::Battle::Impl::Shared::Configs::LootConfig;

[[noreturn]] static void RefuseTemplate() { throw ImportError("Malformed template LootDropTable"); }

void ADropTableGenerator::Refresh(EditedAssets& assets, const std::string& path, Items items) const
{
    constexpr std::string_view extension = ".asset";
    if (!path.ends_with(extension))
        throw ImportError("bad config path");
    const auto address = ImportUtils::InContent(path.substr(0, path.size() - extension.size()));

    if (!items.empty())
        Lib::Engine::EngineLog::Info("Refreshing " + path);
    // Loaded only if its file exists. A missing table is added just when there are items for it;
    // without any, nothing is created.
    auto* table = assets.Store().Files().Find(address) ? assets.Store().Load<LootDropTable>(address) : nullptr;
    if (!table && !items.empty())
        table = &static_cast<LootDropTable&>(assets.Add(address, std::make_unique<LootDropTable>()));
    if (table)
        Refresh(assets, *table, items);
}

void ADropTableGenerator::Refresh(EditedAssets& assets, LootDropTable& table, Items items) const
{
    assets.SetDirty(table);
    // Cleared even when there are no items, so a table that has lost its last item doesn't keep
    // old drops.
    table.Clear();
    if (!items.empty())
        Fill(table, items);
}

void WeightedDropTableGenerator::Fill(LootDropTable& table, Items items) const
{
    for (auto* item : items)
        table.AddDropItem(EntryFor(item->LootConfig()), _getWeight(*item), 0, 0);
}

// The template's groups, with the next item in each slot that holds loot.
static void FillGroups(LootDropTable& table, const LootDropTable& pattern,
                       const std::function<const IItemAccess&()>& next)
{
    // The groups have to exist before entries are added to them by index.
    table.SetGroupsCount(pattern.Groups().size());
    // A slot without an item keeps its weight and doesn't call next, so only slots with loot use
    // up items. A slot that holds something other than loot, such as another table, is refused.
    for (std::size_t group = 0; group < pattern.Groups().size(); ++group)
        for (auto& slot : pattern.Groups()[group])
            if (!slot.Item)
                table.AddNoDropItem(slot.Weight, group, slot.Category);
            else if (dynamic_cast<const LootConfig*>(AssetOf(slot)))
                table.AddDropItem(EntryFor(next().LootConfig()), slot.Weight, group, slot.Category);
            else
                RefuseTemplate();
}

void TemplatedDropTableGenerator::Fill(LootDropTable& table, Items items) const
{
    // Each slot that always drops needs an item of its own: 3 such slots and 2 items are refused.
    if (_templateDropTable.AlwaysDrops().size() > items.size())
        RefuseTemplate();

    std::size_t used = 0;
    // When the items run out, the first is used again: A and B in four slots give A, B, A, A. The
    // count is shared, so the groups go on where the slots that always drop have stopped.
    auto next = [&]() -> const IItemAccess& { return used < items.size() ? *items[used++] : *items.front(); };
    for (auto& slot : _templateDropTable.AlwaysDrops())
        table.AddAlwaysDropItem(EntryFor(next().LootConfig()), slot.Category);
    FillGroups(table, _templateDropTable, next);
}

void GradedDropTableGenerator::Fill(LootDropTable& table, Items items) const
{
    std::map<std::int32_t, const IItemAccess*> byGrade;
    for (auto* item : items)
    {
        if (item->Grade() < 1 || item->Grade() > MAX_GRADE)
            throw ImportError(Lib::Engine::Format("{0} has the grade {1}", item->ItemConfig().Name(), item->Grade()));
        // Of several items with the same grade, the last one stays.
        byGrade[item->Grade()] = item;
    }
    if (!_templateDropTable.AlwaysDrops().empty())
        RefuseTemplate();

    // The first slot with loot asks for grade 1, the second for grade 2 and so on, across all
    // groups. A grade that is missing gets the item of the lowest grade present: with grades 2 and
    // 3, three slots get 2, 2 and 3. More such slots than MAX_GRADE are refused.
    FillGroups(table, _templateDropTable, [&, grade = 0]() mutable -> const IItemAccess& {
        if (++grade > MAX_GRADE)
            RefuseTemplate();
        return *(byGrade.contains(grade) ? byGrade[grade] : byGrade.begin()->second);
    });
}

std::string ItemFamily::GetKeyword(const IItemAccess& item)
{
    constexpr std::size_t Digits = 2;
    auto& name = item.ItemConfig().Name();
    // Cuts off the last two characters, and the loop then removes one slot prefix: Head_Wolf01
    // becomes Head_Wolf and then Wolf. A name of two characters or fewer gives an empty keyword.
    auto keyword = name.substr(0, name.size() - std::min(name.size(), Digits));
    for (std::string_view slot : {"Head_", "Body_", "Legs_", "Weapon_", "Ring_", "Back_"})
        if (keyword.starts_with(slot))
            return keyword.substr(slot.size());
    return keyword;
}

void ItemFamily::InitByItem(const IItemAccess& item)
{
    // The first item settles both values, and later ones change nothing.
    if (!IsInitialized())
        std::tie(_keyword, _singleSlot) = std::pair(GetKeyword(item), item.IsBattleItem());
}

}
