#pragma once

#include "config/ab/ab.h"
#include "config/items/item_config.h"
#include "config/items/item_slot.h"
#include "config/stats/stats_modifier.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// Something that a fighter can wear.
class AWearableItemConfig : public IItemConfig
{
public:
    using ItemComparison = Component::Loot::ItemComparison;

    std::string ItemName;       // nothing reads it
    std::string LocalizationId; // unique among items
    std::uint16_t Family = 0;
    std::uint16_t Grade = 0; // the higher, the better

    virtual Configs::ItemSlot ItemSlot() const = 0;

    // its place in the menus of slots
    virtual int SlotMenuOrder() const { return 0; }

    // What another item would be to the wearer of this one.
    ItemComparison Compare(const AWearableItemConfig& other) const;
    // of another family the grade must be higher by a margin
    bool IsBetterFromAnotherFamily(const AWearableItemConfig& other) const;

    Lib::Engine::Ref<Lib::Engine::Sprite> Sprite() const override { return _sprite; }
    std::string NameKey() const override { return "item." + LocalizationId + ".name"; }
    std::string DescriptionKey() const override { return "item." + LocalizationId + ".desc"; }
    // that of its grade; a grade without one is an IndexError
    Lib::Engine::Color Color() const override;
    Configs::LootConfig* LootConfig() const override { return _lootConfig; }

    static void Describe(Lib::Engine::TypeBuilder<AWearableItemConfig>& type);

private:
    Lib::Engine::Ref<Lib::Engine::Sprite> _sprite;
    Configs::LootConfig* _lootConfig = nullptr;
};

// The same with levels. The meta server knows it too.
class AWearableMetaItemConfig : public AWearableItemConfig
{
public:
    static constexpr std::uint16_t MIN_ITEM_LEVEL = 1;
    static constexpr std::uint16_t MAX_ITEM_LEVEL = 5;

    std::string MetaUid;

    // what it gives to the item that it is sacrificed for
    std::int32_t ExperienceValue = 0;
    // from level 1 to 2, from 2 to 3, ...
    std::vector<std::int32_t> ExperienceRequirementPerLevel;
    float LevelUpFeeMult = 1;

    // what it does to its wearer's stats, from level 1 on
    std::vector<StatsModifier> Levels;
    StatsModifier Stats; // nothing reads it

    // for matchmaking
    std::int32_t GearScoreBase = 0;
    std::int32_t GearScorePerLevel = 0;

    AB<ItemColorConfig> DefaultColorConfig;
    std::int32_t RemodelFee = 100; // its part of the price of new looks

    // none where the item has no looks to choose
    virtual AItemModelConfigBase* DefaultModelConfigBase() const = 0;

    int GetMaxLevel() const { return int(Levels.size()); }

    // Lives as long as the item. A level that it lacks counts as the first one, or changes nothing where there is none.
    const StatsModifier& GetStatsByLevel(int level) const;

    // what an exchange for this item changes
    StatsModifier GetDiff(std::uint16_t level, const AWearableMetaItemConfig& oldItem, std::uint16_t oldItemLevel) const
    {
        return GetStatsByLevel(level) - oldItem.GetStatsByLevel(oldItemLevel);
    }

    // Beyond the list its last value holds; a level below 1 is an IndexError.
    std::int32_t GetExperienceRequirementForLevel(int level) const;

    static void Describe(Lib::Engine::TypeBuilder<AWearableMetaItemConfig>& type);

private:
    // already in the log: stats are looked up in every tick
    mutable std::vector<int> _missingLevels;
};

}
