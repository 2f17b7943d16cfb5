/*
 * Reads drop tables from sheets, a row for each item, and writes them over the tables in the
 * assets. Import first goes through the rows of all sheets and gathers entries by owner and kind;
 * ReadRow finds the target table at an owner's first row, and AddItem checks each entry. Only then
 * does Apply replace the contents of each target and print what has changed. A table is replaced
 * as a whole, so the sheets have to list all of its items.
 */
#include "tools/config_import/drops/csv_import_drop.h"

#include "battle/actors/summon_actor_config.h"
#include "engine/describe/type_builder.h"
#include "tools/config_import/sheets/source_values.h"

namespace App::ConfigImport
{

using namespace Lib::Engine;
using Mechanic::Battle::Impl::Shared::Configs::Actor::ASummonActorConfig;

void CSVImportDrop::Import(ImportRun& run)
{
    if (!run.ABTag.empty())
        throw ImportError("Drop tables are imported without a tag");

    run.Log("Importing...");
    Tables tables;
    // Row 0 is the header, so reading starts at 1. The flag belongs to one sheet: a row without an
    // owner ends that sheet, and the next one is still read.
    for (auto& sheet : run.Sheets)
        for (std::size_t i = 1, goesOn = true; i < sheet.Rows.size() && goesOn; ++i)
            if (!Sheet::IsBlank(sheet.Rows[i]))
                RunAt(sheet.PlaceOf(i), [&] { goesOn = ReadRow(run, sheet, i, tables); });

    // Waits for all sheets, since the rows of one table may be spread over several of them and
    // each write replaces the whole table.
    for (auto& [key, table] : tables)
        RunAt(table.Place, [&] { Apply(run, table); });
    run.Log("Finished.");
}

// A row too short for the column is an error: with 3 cells, index 3 is refused. A header too short
// only leaves the column without a name in later messages.
static ImportedValue CellOf(const Sheet& sheet, std::size_t index, const std::string& letters)
{
    auto column = SpreadsheetColumn::IndexOf(letters);
    auto &header = sheet.Rows.front(), &row = sheet.Rows[index];
    if (column >= row.size())
        throw ImportError(Format("expected a column {0}, found {1} cells", letters, row.size()));
    return {column < header.size() ? header[column] : "", column, row[column]};
}

static void AddItem(std::vector<DropTableWriterEntry>& entries, const EditedAssets& assets, const ImportedValue& item,
                    const ImportedValue& chance, const ImportedValue& group)
{
    // Made without its item at first. An impossible entry is left out before the item is looked
    // up, so an unknown name in such a row is no error, though its chance and group still have to
    // be numbers.
    DropTableWriterEntry entry{nullptr, chance.ToFloat(), group.ToInt()};
    if (entry.IsImpossible())
        return;

    entry.Item = assets.FindContent<ILootDropTableMember>(item.Text);
    if (!entry.Item)
        item.Refuse("the name of loot or of a table", "item " + item.Text + " not found");
    // Compared by the asset found and not by the text of the cell. The whole table is searched, so
    // an item can't stand in two groups either.
    if (std::ranges::count(entries, entry.Item, &DropTableWriterEntry::Item) > 0)
        item.Refuse("an item that the table doesn't have yet", "it stands there twice");
    if (entry.Chance < 0 || ImportUtils::IsMoreThan100Percent(entry.Chance))
        chance.Refuse("a chance from 0 to 100%",
                      entry.Chance < 0 ? "it is negative" : "A chance higher than 100% detected at " + item.Text);
    if (entry.GroupIndex < 0 || entry.GroupIndex > DropTableWriter::LAST_GROUP)
        group.Refuse("a group from 0 to 99", "there is no such group");
    entries.push_back(entry);
}

bool CSVImportDrop::ReadRow(ImportRun& run, const Sheet& sheet, std::size_t index, Tables& tables) const
{
    auto cell = [&](const std::string& letters) { return CellOf(sheet, index, letters); };
    // Tested before the owner, so a row without a chance is passed over and doesn't end the sheet,
    // even when it has no owner.
    if (cell(ChanceColumn).Text.empty())
        return true;

    const auto owner = cell(OwnerColumn).Text, kind = cell(OwnerTypeColumn).Text;
    if (owner.empty())
    {
        run.Print(Format("{0} has no owner: it and the {1} rows below it are not read", sheet.PlaceOf(index),
                         sheet.Rows.size() - index - 1));
        return false;
    }

    // The kind is part of the key: Wolf as a monster and Wolf as a chest are two tables.
    const auto key = owner + ":" + kind;
    if (!tables.Contains(key))
    {
        auto& target = FindTarget(run.Assets, owner, kind);
        // Different keys can lead to the same asset, for instance when two monsters use one table.
        // The one applied later would wipe out the entries of the other, so this is refused.
        for (auto& [otherKey, other] : tables)
            if (other.Target == &target)
                throw ImportError(
                    Format("{0} and {1} ({2}) share the table {3}", owner, other.Owner, other.Place, target.Name()));
        tables.Add(key, {owner, sheet.PlaceOf(index), &target});
    }

    // Counted before the item is checked, so rows with impossible entries are in the number too.
    ++run.Rows;
    AddItem(tables.At(key).Entries, run.Assets, cell(ItemColumn), cell(ChanceColumn), cell(GroupColumn));
    return true;
}

LootDropTable& CSVImportDrop::FindTarget(const EditedAssets& assets, const std::string& owner,
                                         const std::string& kind) const
{
    // Airdrops and drop tables are found by their own name, the other kinds through the actor
    // config that refers to the table.
    LootDropTable* table = nullptr;
    if (kind == "airdrop" || kind == "drop_table")
        table = assets.FindContent<LootDropTable>(
            owner, ImportUtils::InContent(kind == "airdrop" ? AirDropConfigPath : DropTableConfigPath));
    else if (kind == "monster" || kind == "chest" || kind == "interior")
    {
        auto folder = ImportUtils::InContent(kind == "monster" ? MonsterConfigPath
                                             : kind == "chest" ? ChestConfigPath
                                                               : InteriorConfigPath);
        // A monster or chest called Wolf is looked for as WolfConfig first and then as Wolf; an
        // interior only by its plain name.
        auto* mob = kind == "interior" ? nullptr : assets.FindContent<ASummonActorConfig>(owner + "Config", folder);
        mob = mob ? mob : assets.FindContent<ASummonActorConfig>(owner, folder);
        table = mob ? mob->GetLootDropTable() : throw ImportError("Mob " + owner + " not found");
    }
    else
        throw ImportError("Unknown drop table type");
    // Null here means that no table has that name, or that the actor was found but has no table.
    return table ? *table : throw ImportError("Target LootDropTable not found");
}

// Describes the entries as text, which can still be compared after the table has been rewritten. A
// multiset, since equal entries may occur more than once.
static std::multiset<std::string> ListEntries(const LootDropTable& table)
{
    auto nameOf = [](auto& entry) { return AssetOf(entry) ? AssetOf(entry)->Name() : "nothing"; };

    std::multiset<std::string> entries;
    for (auto& entry : table.AlwaysDrops())
        entries.insert(nameOf(entry) + " always");
    for (std::size_t group = 0; group < table.Groups().size(); ++group)
        for (auto& entry : table.Groups()[group])
            entries.insert(Format("{0} in group {1}, weight {2}", nameOf(entry), group, entry.Weight));
    return entries;
}

void CSVImportDrop::Apply(ImportRun& run, const ImportedDropTable& table)
{
    run.Log("Importing " + table.Owner);
    // Has to be taken before the write, which changes this same table.
    const auto before = ListEntries(*table.Target);
    DropTableWriter::Write(run.Assets, *table.Target, table.Entries);
    run.Assets.TakeChanges(table.Place);
    const auto after = ListEntries(*table.Target);

    auto printMissing = [&](auto& entries, auto& others, std::string_view sign) {
        for (auto& entry : entries)
            if (!others.contains(entry))
                run.Print(Format("{0}, {1}: {2} {3}", table.Place, table.Owner, sign, entry));
    };
    // An entry whose weight or group has changed shows up twice: the old text with a minus and the
    // new one with a plus.
    printMissing(before, after, "-");
    printMissing(after, before, "+");
}

void CSVImportDrop::Describe(TypeBuilder<CSVImportDrop>& type)
{
    type.Define<SceneBehaviour, IImportJob>({
        FIELD(MonsterConfigPath),
        FIELD(ChestConfigPath),
        FIELD(InteriorConfigPath),
        FIELD(AirDropConfigPath),
        FIELD(DropTableConfigPath),
        FIELD(OwnerColumn),
        FIELD(OwnerTypeColumn),
        FIELD(ItemColumn),
        FIELD(ChanceColumn),
        FIELD(GroupColumn),
    });
}

}
