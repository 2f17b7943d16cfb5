#pragma once

#include "config/loot/loot_drop_table.h"
#include "tools/config_import/saving/edited_assets.h"

#include <span>

namespace App::ConfigImport
{

using Mechanic::Battle::Impl::Shared::Configs::ILootDropTableMember;
using Mechanic::Battle::Impl::Shared::Configs::LootDropTable;

// as a table's entry holds an asset
std::shared_ptr<ILootDropTableMember> EntryFor(ILootDropTableMember& member);

// the asset that an entry names by default; none for an entry that gives nothing
const Asset* AssetOf(const LootDropTable::ADropItem& entry);

struct DropTableWriterEntry
{
    ILootDropTableMember* Item;
    float Chance; // 1 is always
    std::int32_t GroupIndex;

    bool IsGuaranteed() const;
    bool IsImpossible() const;
    bool IsPossible() const { return !IsGuaranteed() && !IsImpossible(); }
};

// Writes a table anew, with weights that are thousandths of a roll. What a group's chances leave gives nothing.
struct DropTableWriter
{
    static constexpr float CHANCE_TO_WEIGHT_MULT = 1000;
    static constexpr std::int32_t LAST_GROUP = 99;

    // rounded down, unless it only just misses a whole weight
    static std::uint32_t ChanceToWeight(double chance);

    // With a group above 100 % it is an ImportError, and changes nothing.
    static void Write(EditedAssets& assets, LootDropTable& table, std::span<const DropTableWriterEntry> entries);
};

}
