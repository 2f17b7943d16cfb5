/*
 * Turns chances into the whole-number weights of a loot table. Write adds up the chances of each
 * group and refuses a group above 100 % before it clears and refills the table, so a refused list
 * leaves the table as it was. EntryFor wraps a member for a table's entry, and AssetOf goes back
 * from an entry to an asset.
 */
#include "tools/config_import/drops/drop_table_writer.h"

#include "engine/describe/members.h"
#include "tools/config_import/import_utils.h"

namespace App::ConfigImport
{

using namespace Lib::Engine;

std::shared_ptr<ILootDropTableMember> EntryFor(ILootDropTableMember& member)
{
    // An empty owner makes a pointer that deletes nothing, so the member must outlive the entries
    // that hold it.
    return {std::shared_ptr<void>(), &member};
}

const Asset* AssetOf(const LootDropTable::ADropItem& entry)
{
    const Asset* asset = dynamic_cast<const Asset*>(entry.Item.get());
    if (entry.Item && !asset)
    {
        // An entry that is no asset itself is searched for references. Each one visited overwrites
        // the result, so the last decides.
        auto wrapper = WholeOf(*entry.Item);
        VisitReferences(wrapper.Object, *wrapper.Class->Type, [&](void* slot, const TypeInfo& type) {
            asset = static_cast<const Asset*>(Cast(Pointed(slot, type), TypeOf<Asset>()));
        });
    }
    return asset;
}

bool DropTableWriterEntry::IsGuaranteed() const { return ImportUtils::Is100Percent(Chance); }
bool DropTableWriterEntry::IsImpossible() const { return ImportUtils::IsFloatZero(Chance); }

std::uint32_t DropTableWriter::ChanceToWeight(double chance)
{
    // PRECISION lifts a product that falls just short: 0.29f * 1000 is about 289.99999 and still
    // gives 290. A sum of 1.0005 passes as 100 % and leaves a negative rest, which max turns into
    // 0 before the unsigned cast.
    return std::uint32_t(std::max(0.0, chance * CHANCE_TO_WEIGHT_MULT + ImportUtils::PRECISION));
}

void DropTableWriter::Write(EditedAssets& assets, LootDropTable& table, std::span<const DropTableWriterEntry> entries)
{
    // Indexed by group. Guaranteed entries don't count towards a sum. A group number that is
    // skipped gets the sum 0, and so a weight of 1000 for nothing.
    std::vector<double> sums;
    for (auto& entry : entries)
        if (entry.IsPossible())
        {
            sums.resize(std::max(sums.size(), std::size_t(entry.GroupIndex) + 1));
            if (ImportUtils::IsMoreThan100Percent(float(sums[std::size_t(entry.GroupIndex)] += entry.Chance)))
                throw ImportError(Format("Group {0} with sum chance higher than 100% detected at {1}", entry.GroupIndex,
                                         table.Name()));
        }

    assets.SetDirty(table);
    table.Clear();
    table.SetGroupsCount(sums.size());
    for (std::size_t group = 0; group < sums.size(); ++group)
        if (auto rest = ChanceToWeight(1 - sums[group]); rest > 0)
            table.SetNoDropItem(rest, group, 0);

    for (auto& entry : entries)
        if (entry.IsGuaranteed())
            table.AddAlwaysDropItem(EntryFor(*entry.Item), 0);
        else if (entry.IsPossible())
            table.AddDropItem(EntryFor(*entry.Item), ChanceToWeight(entry.Chance), std::size_t(entry.GroupIndex), 0);
}

}
