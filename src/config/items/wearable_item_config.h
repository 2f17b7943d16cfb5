#pragma once

#include "config/items/item_slot.h"
#include "engine/assets/asset.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Configs
{

class AItemModelConfigBase;
class ItemColorConfig;
class StatsModifier;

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

    // what it does to its wearer's stats; lives as long as the item
    const StatsModifier& GetStatsByLevel(int level) const;

    static void Describe(Lib::Engine::TypeBuilder<AWearableMetaItemConfig>& type);
};

}
