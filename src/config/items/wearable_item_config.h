#pragma once

#include "config/items/item_slot.h"
#include "config/stats/stats_modifier.h"
#include "engine/assets/asset.h"

#include <cstdint>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// Something that a fighter can wear.
class AWearableItemConfig : public Lib::Engine::Asset
{
public:
    virtual Configs::ItemSlot ItemSlot() const = 0;

    static void Describe(Lib::Engine::TypeBuilder<AWearableItemConfig>& type);
};

// The same with levels. The meta server knows it too.
class AWearableMetaItemConfig : public AWearableItemConfig
{
public:
    static constexpr std::uint16_t MIN_ITEM_LEVEL = 1;
    static constexpr std::uint16_t MAX_ITEM_LEVEL = 5;

    // what it does to its wearer's stats, from level 1 on
    std::vector<StatsModifier> Levels;

    int GetMaxLevel() const { return int(Levels.size()); }

    // Lives as long as the item. A level that it lacks counts as the first one, or changes nothing where there is none.
    const StatsModifier& GetStatsByLevel(int level) const;

    static void Describe(Lib::Engine::TypeBuilder<AWearableMetaItemConfig>& type);

private:
    // already in the log: stats are looked up in every tick
    mutable std::vector<int> _missingLevels;
};

}
