#pragma once

#include "battle/foundation/components/inventory_components.h"
#include "config/ab/ab.h"
#include "config/ab/ab_list.h"
#include "config/items/item_diff.h"
#include "engine/assets/asset.h"
#include "engine/base/color.h"

#include <cstdint>
#include <string_view>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// A consumable that every fighter starts with.
struct DefaultConsumableSlot
{
    std::uint16_t Count = 0;
    Consumables::ConsumableFamily ConsumableFamily{};
    ConsumableConfig* Consumable = nullptr;

    static void Describe(Lib::Engine::TypeBuilder<DefaultConsumableSlot>& type);
};

// All items, and what a fighter wears where it has nothing.
//
// Ids of the meta server are looked up in tables that are made at the first question, with the A/B flags of that
// moment. Two items with one id are an error then.
class ItemsConfig : public Lib::Engine::Asset
{
public:
    std::vector<DefaultConsumableSlot> DefaultConsumableSlots;

    // together the best set, which counts for the battle pass
    std::int32_t MaxWeaponGrade = 0;
    std::int32_t MaxWingsGrade = 0;
    std::int32_t MaxRingGrade = 0;

    AB<BodyItemConfig> DefaultBodyItem;
    AB<HeadItemConfig> DefaultHeadItem;
    AB<LegsItemConfig> DefaultLegsItem;
    AB<WeaponConfig> DefaultWeaponItem;
    AB<RingItemConfig> DefaultRingItem;
    AB<WingsItemConfig> DefaultWingsItem;

    std::vector<AB<BodyItemConfig>> BodyItems;
    std::vector<AB<HeadItemConfig>> HeadItems;
    std::vector<AB<LegsItemConfig>> LegsItems;
    std::vector<AB<WeaponConfig>> WeaponsItems;
    std::vector<AB<RingItemConfig>> RingsItems;
    std::vector<AB<WingsItemConfig>> WingsItems;

    AB<LootDropTable> RandomArmorDropTable;
    std::vector<Lib::Engine::Color> GradeColor; // by grade

    // the stats that comparisons of items show
    std::vector<AB<StatConfig>> ItemDiffSettings;

    // Those of the game's config, whichever this one is: all, or those of one kind.
    static std::vector<AWearableMetaItemConfig*> GetAllConfigs();
    template <class T>
    static const std::vector<AB<T>>& GetAllConfigs()
    {
        return Current().ItemsOf(static_cast<T*>(nullptr));
    }

    // What players own outside of battles: body, head and legs. Another slot is an OutOfRangeError.
    std::vector<AWearableMetaItemConfig*> GetAllMetaConfigs(ItemSlot slot) const;
    std::vector<AWearableMetaItemConfig*> GetAllMetaConfigs() const;

    // none for an unknown id
    AWearableMetaItemConfig* GetItemConfigByMetaUid(std::string_view metaUid) const;
    // among the default models of body, head and legs
    AItemModelConfigBase* GetItemModelConfigByMetaUid(std::string_view metaUid) const;

    // the default one also where the id names an item of another kind
    template <class T>
    T* GetItemConfigByMetaUidOrDefault(std::string_view metaUid) const
    {
        auto* config = dynamic_cast<T*>(GetItemConfigByMetaUid(metaUid));
        return config ? config : GetDefaultConfig<T>();
    }

    template <class T>
    T* GetDefaultConfig() const
    {
        return DefaultOf(static_cast<T*>(nullptr)).Config();
    }
    // none for no slot; an unknown slot is an OutOfRangeError
    AWearableMetaItemConfig* GetDefaultMetaConfig(ItemSlot slot) const;

    // Whether everybody wears it who has nothing else.
    static bool IsDefaultItem(const AWearableItemConfig& item);
    static AWearableMetaItemConfig* GetDefaultReplacement(const AWearableItemConfig& item);

    // none for a stat that comparisons don't show
    StatConfig* GetStatConfigByModifierType(StatType modifierType) const;

    // What a change of stats tells the player.
    std::vector<App::Settings::Resource::ItemDiff> GetItemDiff(const StatsModifier& itemStatsModifier) const;

    std::vector<Component::Inventory::ConsumableSlot> GetDefaultConsumableSlots() const;

    // forgets the tables of ids
    static void ResetStatic();

    static void Describe(Lib::Engine::TypeBuilder<ItemsConfig>& type);

private:
    static const ItemsConfig& Current();

    const auto& DefaultOf(HeadItemConfig*) const { return DefaultHeadItem; }
    const auto& DefaultOf(BodyItemConfig*) const { return DefaultBodyItem; }
    const auto& DefaultOf(LegsItemConfig*) const { return DefaultLegsItem; }
    const auto& DefaultOf(WeaponConfig*) const { return DefaultWeaponItem; }
    const auto& DefaultOf(RingItemConfig*) const { return DefaultRingItem; }
    const auto& DefaultOf(WingsItemConfig*) const { return DefaultWingsItem; }

    const auto& ItemsOf(HeadItemConfig*) const { return HeadItems; }
    const auto& ItemsOf(BodyItemConfig*) const { return BodyItems; }
    const auto& ItemsOf(LegsItemConfig*) const { return LegsItems; }
    const auto& ItemsOf(WeaponConfig*) const { return WeaponsItems; }
    const auto& ItemsOf(RingItemConfig*) const { return RingsItems; }
    const auto& ItemsOf(WingsItemConfig*) const { return WingsItems; }
};

}
