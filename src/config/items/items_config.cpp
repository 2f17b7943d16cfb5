#include "config/items/items_config.h"

#include "config/ab/ab_config.h"
#include "config/abilities/consumable_config.h"
#include "config/abilities/weapon_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/items/item_configs.h"
#include "core/math/vector_extension.h"
#include "engine/base/ordered_map.h"
#include "engine/describe/type_builder.h"

#include <algorithm>
#include <optional>
#include <utility>

namespace Mechanic::Battle::Impl::Shared::Configs
{

using App::Settings::Resource::ItemDiff;
using Lib::Engine::Mathematics::VectorExtension;

namespace
{

template <class T>
using ByMetaUid = Lib::Engine::Map<std::string, T*>;

std::optional<ByMetaUid<AWearableMetaItemConfig>> _itemByMetaUid;
std::optional<ByMetaUid<AItemModelConfigBase>> _itemModelsByMetaUid;

template <class T>
void Append(std::vector<AWearableMetaItemConfig*>& items, const std::vector<AB<T>>& more)
{
    for (auto* item : ToConfigList(more))
        if (item)
            items.push_back(item);
}

// None for an unknown id. `entries` lists what the table is made of at the first question.
template <class T, class Entries>
T* Find(std::optional<ByMetaUid<T>>& table, std::string_view metaUid, Entries entries)
{
    if (metaUid.empty())
        return nullptr;
    if (!table)
    {
        ByMetaUid<T> found;
        for (T* config : entries())
            if (!config->MetaUid.empty())
                found.Add(config->MetaUid, config);
        table = std::move(found);
    }
    auto* config = table->Find(metaUid);
    return config ? *config : nullptr;
}

// the order in which players read them
constexpr StatType ShownStats[] = {
    StatType::HealthMax,      StatType::Attack,         StatType::AttackWeapon, StatType::Defence,
    StatType::DefenceWeapon,  StatType::DefenceSkills,  StatType::SpeedMax,     StatType::Soak,
    StatType::CriticalChance, StatType::CriticalAmount,
};

[[noreturn]] void ThrowUnknownSlot(ItemSlot slot)
{
    throw Lib::Engine::OutOfRangeError(Lib::Engine::Format("No items for slot {0}", slot), "slot");
}

}

const ItemsConfig& ItemsConfig::Current() { return *GameConfigProvider::Instance().GetGameConfig().Items; }

std::vector<AWearableMetaItemConfig*> ItemsConfig::GetAllConfigs()
{
    auto& current = Current();
    std::vector<AWearableMetaItemConfig*> items;
    Append(items, current.HeadItems);
    Append(items, current.BodyItems);
    Append(items, current.LegsItems);
    Append(items, current.WeaponsItems);
    Append(items, current.RingsItems);
    Append(items, current.WingsItems);
    return items;
}

std::vector<AWearableMetaItemConfig*> ItemsConfig::GetAllMetaConfigs(ItemSlot slot) const
{
    std::vector<AWearableMetaItemConfig*> items;
    switch (slot)
    {
    case ItemSlot::Body:
        Append(items, BodyItems);
        return items;
    case ItemSlot::Head:
        Append(items, HeadItems);
        return items;
    case ItemSlot::Legs:
        Append(items, LegsItems);
        return items;
    default:
        ThrowUnknownSlot(slot);
    }
}

std::vector<AWearableMetaItemConfig*> ItemsConfig::GetAllMetaConfigs() const
{
    std::vector<AWearableMetaItemConfig*> items;
    Append(items, BodyItems);
    Append(items, HeadItems);
    Append(items, LegsItems);
    return items;
}

AWearableMetaItemConfig* ItemsConfig::GetItemConfigByMetaUid(std::string_view metaUid) const
{
    return Find(_itemByMetaUid, metaUid, [] { return GetAllConfigs(); });
}

AItemModelConfigBase* ItemsConfig::GetItemModelConfigByMetaUid(std::string_view metaUid) const
{
    return Find(_itemModelsByMetaUid, metaUid, [this] {
        std::vector<AItemModelConfigBase*> models;
        for (auto* item : GetAllMetaConfigs())
            // items may share a model
            if (auto* model = item->DefaultModelConfigBase(); model && std::ranges::find(models, model) == models.end())
                models.push_back(model);
        return models;
    });
}

AWearableMetaItemConfig* ItemsConfig::GetDefaultMetaConfig(ItemSlot slot) const
{
    switch (slot)
    {
    case ItemSlot::None:
        return nullptr;
    case ItemSlot::Body:
        return DefaultBodyItem.Config();
    case ItemSlot::Head:
        return DefaultHeadItem.Config();
    case ItemSlot::Legs:
        return DefaultLegsItem.Config();
    case ItemSlot::Ring:
        return DefaultRingItem.Config();
    case ItemSlot::Wings:
        return DefaultWingsItem.Config();
    case ItemSlot::Weapon:
        return DefaultWeaponItem.Config();
    }
    ThrowUnknownSlot(slot);
}

bool ItemsConfig::IsDefaultItem(const AWearableItemConfig& item) { return GetDefaultReplacement(item) == &item; }

AWearableMetaItemConfig* ItemsConfig::GetDefaultReplacement(const AWearableItemConfig& item)
{
    return Current().GetDefaultMetaConfig(item.ItemSlot());
}

StatConfig* ItemsConfig::GetStatConfigByModifierType(StatType modifierType) const
{
    for (auto* config : ToConfigList(ItemDiffSettings))
        if (config && config->Stat == modifierType)
            return config;
    return nullptr;
}

std::vector<ItemDiff> ItemsConfig::GetItemDiff(const StatsModifier& itemStatsModifier) const
{
    using Lib::Engine::Resources::ResourceId;
    using Operation = StatConfig::ModifierOperation;

    std::vector<ItemDiff> differences;
    for (auto stat : ShownStats)
    {
        const auto modifier = itemStatsModifier.GetStatModifier(stat);
        auto* config = modifier.IsZero() ? nullptr : GetStatConfigByModifierType(stat);
        if (!config)
            continue;
        const auto id = ResourceId<StatConfig>::GetId(config);
        if (!VectorExtension::IsApproximatelyZero(modifier.Absolute))
            differences.push_back({modifier.Absolute, id, Operation::Absolute});
        if (!VectorExtension::IsApproximatelyZero(modifier.Factor))
            differences.push_back({modifier.Factor, id, Operation::Factor});
    }
    return differences;
}

std::vector<Component::Inventory::ConsumableSlot> ItemsConfig::GetDefaultConsumableSlots() const
{
    using Lib::Engine::Resources::ResourceId;

    std::vector<Component::Inventory::ConsumableSlot> slots;
    for (auto& slot : DefaultConsumableSlots)
        slots.emplace_back(slot.ConsumableFamily, ResourceId<ConsumableConfig>::GetId(slot.Consumable), slot.Count);
    return slots;
}

void ItemsConfig::ResetStatic()
{
    _itemByMetaUid.reset();
    _itemModelsByMetaUid.reset();
}

void DefaultConsumableSlot::Describe(Lib::Engine::TypeBuilder<DefaultConsumableSlot>& type)
{
    type.Define({
        FIELD(Count),
        FIELD(ConsumableFamily),
        FIELD(Consumable),
    });
}

void ItemsConfig::Describe(Lib::Engine::TypeBuilder<ItemsConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig, IImportableConfig>({
        FIELD(DefaultConsumableSlots),
        FIELD(MaxWeaponGrade),
        FIELD(MaxWingsGrade),
        FIELD(MaxRingGrade),
        FIELD(DefaultBodyItem),
        FIELD(DefaultHeadItem),
        FIELD(DefaultLegsItem),
        FIELD(DefaultWeaponItem),
        FIELD(DefaultRingItem),
        FIELD(DefaultWingsItem),
        FIELD(BodyItems, .Json = "_bodyItems"),
        FIELD(HeadItems, .Json = "_headItems"),
        FIELD(LegsItems, .Json = "_legsItems"),
        FIELD(WeaponsItems, .Json = "_weaponsItems"),
        FIELD(RingsItems, .Json = "_ringsItems"),
        FIELD(WingsItems, .Json = "_wingsItems"),
        FIELD(RandomArmorDropTable),
        FIELD(GradeColor),
        FIELD(ItemDiffSettings, .Json = "_itemDiffSettings"),
    });
}

}
