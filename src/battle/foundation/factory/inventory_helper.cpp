#include "battle/foundation/factory/inventory_helper.h"

#include "battle/foundation/model/equipment_data.h"
#include "config/abilities/card_config.h"
#include "config/abilities/weapon_config.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/classes/skills_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/items/item_configs.h"
#include "engine/base/checked.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared
{

using Component::Inventory::EquippedInventoryItem;

static const Configs::GameConfig& Game() { return Configs::GameConfigProvider::Instance().GetGameConfig(); }

static InventoryHelper::PlayerClassComponent ClassAt(const Configs::PlayerClassConfig* config, std::int32_t level)
{
    InventoryHelper::PlayerClassComponent component{};
    component.SetConfig(config);
    component.Level = std::uint8_t(std::clamp<std::int32_t>(level, 0, UINT8_MAX));
    return component;
}

InventoryHelper::PlayerClassComponent InventoryHelper::GetEquippedClassByMetaData(const EquipmentData& equipment)
{
    return ClassAt(&GetPlayerClassConfigByMetaData(equipment), equipment.Class ? equipment.Class->Level : 1);
}

Configs::PlayerClassConfig& InventoryHelper::GetPlayerClassConfigByMetaData(const EquipmentData& equipment)
{
    return Lib::Engine::Deref(Game().Classes->GetPlayerClassByMetaUidOrDefault(
        equipment.Class ? std::string_view(equipment.Class->ConfigMetaId) : std::string_view()));
}

InventoryHelper::EquippedItems InventoryHelper::GetEquippedItemsByMetaData(const EquipmentData& equipment)
{
    auto items = GetDefaultEquippedItems(GetPlayerClassConfigByMetaData(equipment));
    items.Head = EquippedInventoryItem::FromMetaData<Configs::HeadItemConfig>(equipment.HeadItem);
    items.Body = EquippedInventoryItem::FromMetaData<Configs::BodyItemConfig>(equipment.BodyItem);
    items.Legs = EquippedInventoryItem::FromMetaData<Configs::LegsItemConfig>(equipment.LegsItem);
    return items;
}

std::vector<InventoryHelper::Card> InventoryHelper::GetAlbumByMetaData(const EquipmentData& equipment)
{
    return GetAlbumByClass(GetPlayerClassConfigByMetaData(equipment));
}

InventoryHelper::PlayerClassComponent InventoryHelper::GetDefaultClass()
{
    return ClassAt(Game().Classes->DefaultClass.Config(), 1);
}

InventoryHelper::EquippedItems InventoryHelper::GetDefaultEquippedItems(const Configs::PlayerClassConfig& playerClass)
{
    const auto defaultWeapon = EquippedInventoryItem::FromDefault<Configs::WeaponConfig>();

    EquippedItems items{};
    items.Head = EquippedInventoryItem::FromDefault<Configs::HeadItemConfig>();
    items.Body = EquippedInventoryItem::FromDefault<Configs::BodyItemConfig>();
    items.Legs = EquippedInventoryItem::FromDefault<Configs::LegsItemConfig>();
    items.WeaponPrimary =
        playerClass.DefaultWeapon ? EquippedInventoryItem::WeaponFromPlayerClass(playerClass) : defaultWeapon;
    items.WeaponSecondary = defaultWeapon;
    items.SelectedPrimaryWeapon = true;
    items.Ring = EquippedInventoryItem::FromDefault<Configs::RingItemConfig>();
    items.Wings = EquippedInventoryItem::FromDefault<Configs::WingsItemConfig>();
    return items;
}

std::vector<InventoryHelper::Card> InventoryHelper::GetAlbumByClass(const Configs::PlayerClassConfig& playerClass)
{
    std::vector<Card> album;
    for (auto& skill : playerClass.Skills)
        album.push_back({skill.Id()});
    album.push_back({Game().Skills->DefaultManeuver.Id()});
    return album;
}

}
