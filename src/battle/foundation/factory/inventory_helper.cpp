/*
 * Turns metadata, configs and random rolls into the class, items and cards of a fighter, without
 * touching an entity. For metadata the class config is settled first, as the default weapon and
 * the skills follow from it. Random choices roll a LootDropTable and fall back to a default when
 * nothing in the result fits. A roll leaves its results inside the table, so each must be read
 * before the next roll on that table, and one table must not serve two threads at once.
 */
#include "battle/foundation/factory/inventory_helper.h"

#include "battle/foundation/model/equipment_data.h"
#include "config/abilities/card_config.h"
#include "config/abilities/weapon_config.h"
#include "config/bots/equipment_levels.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/classes/skills_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/items/item_color_config.h"
#include "config/items/item_configs.h"
#include "config/items/items_config.h"
#include "config/loot/loot_config.h"
#include "config/loot/loot_drop_table.h"
#include "engine/base/checked.h"
#include "engine/base/random.h"

#include <algorithm>
#include <limits>

namespace Mechanic::Battle::Impl::Shared
{

using Component::Inventory::EquippedInventoryItem;

static const Configs::GameConfig& Game() { return Configs::GameConfigProvider::Instance().GetGameConfig(); }

static InventoryHelper::PlayerClassComponent ClassAt(const Configs::PlayerClassConfig* config, std::int32_t level)
{
    InventoryHelper::PlayerClassComponent component{};
    component.SetConfig(config);
    // The component stores the level in one byte. Clamping keeps the cast from wrapping: 300
    // becomes 255 instead of 44, and -1 becomes 0.
    component.Level = std::uint8_t(std::clamp<std::int32_t>(level, 0, UINT8_MAX));
    return component;
}

InventoryHelper::PlayerClassComponent InventoryHelper::GetEquippedClassByMetaData(const EquipmentData& equipment)
{
    // The level is read from the metadata on its own, whichever config the lookup settles on;
    // without a class it is 1.
    return ClassAt(&GetPlayerClassConfigByMetaData(equipment), equipment.Class ? equipment.Class->Level : 1);
}

// Returns a reference to the shared config, not a copy, so a change made through it would reach
// beyond this fighter. Deref turns a lookup without a result into an error.
Configs::PlayerClassConfig& InventoryHelper::GetPlayerClassConfigByMetaData(const EquipmentData& equipment)
{
    return Lib::Engine::Deref(Game().Classes->GetPlayerClassByMetaUidOrDefault(
        equipment.Class ? std::string_view(equipment.Class->ConfigMetaId) : std::string_view()));
}

InventoryHelper::EquippedItems InventoryHelper::GetEquippedItemsByMetaData(const EquipmentData& equipment)
{
    // The defaults come first, as the metadata replaces only head, body and legs here. Weapons,
    // ring and wings stay those of GetDefaultEquippedItems.
    auto items = GetDefaultEquippedItems(GetPlayerClassConfigByMetaData(equipment));
    items.Head = EquippedInventoryItem::FromMetaData<Configs::HeadItemConfig>(equipment.HeadItem);
    items.Body = EquippedInventoryItem::FromMetaData<Configs::BodyItemConfig>(equipment.BodyItem);
    items.Legs = EquippedInventoryItem::FromMetaData<Configs::LegsItemConfig>(equipment.LegsItem);
    return items;
}

// Appends the built-in skills after the others, so the class skills keep their positions: after
// three of them the maneuver stands at index 3. Duplicates are not looked for.
static std::vector<InventoryHelper::Card> WithBuiltInSkills(std::vector<InventoryHelper::Card> skills)
{
    for (auto card : InventoryHelper::GetBuiltInSkills())
        skills.push_back(card);
    return skills;
}

std::vector<InventoryHelper::Card> InventoryHelper::GetAlbumByMetaData(const EquipmentData& equipment)
{
    return WithBuiltInSkills(GetSkillsByEquippedClass(equipment));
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
    // The class's own weapon goes first. A class without one gets the general default, which is
    // the secondary weapon in either case.
    items.WeaponPrimary =
        playerClass.DefaultWeapon ? EquippedInventoryItem::WeaponFromPlayerClass(playerClass) : defaultWeapon;
    items.WeaponSecondary = defaultWeapon;
    items.SelectedPrimaryWeapon = true;
    items.Ring = EquippedInventoryItem::FromDefault<Configs::RingItemConfig>();
    items.Wings = EquippedInventoryItem::FromDefault<Configs::WingsItemConfig>();
    return items;
}

InventoryHelper::PlayerClassComponent InventoryHelper::GetRandomClass(Configs::LootDropTable& classes)
{
    // Stores the result in the table, which is why the parameter is not const; GetDrop then reads
    // it. Only the first class of a roll counts, always at level 1.
    classes.CalculateDrop(0);
    auto drop = classes.GetDrop<Configs::PlayerClassConfig>();
    return drop.empty() ? GetDefaultClass() : ClassAt(drop.front().Resource(), 1);
}

// None where the roll gives nothing of this kind.
template <class T>
static const T* RandomItem(Configs::LootDropTable* armor)
{
    // Asks for the game's own table, not for the armor argument. Without that table armor is never
    // dereferenced, so it may be null here, and the choice is made among all configs of the kind.
    if (!Game().Items->RandomArmorDropTable)
    {
        auto& items = Configs::ItemsConfig::GetAllConfigs<T>();
        return items.empty() ? nullptr
                             : items[std::size_t(Lib::Engine::Random::Int(0, std::int32_t(items.size())))].Config();
    }

    constexpr auto anyCategory = std::numeric_limits<std::uint32_t>::max();
    armor->CalculateDrop(anyCategory);
    // The first result that holds an item of type T wins. Anything else is passed over, null
    // pointers too, since dynamic_cast turns null into null.
    for (auto& drop : armor->Results())
        if (auto* loot = dynamic_cast<const Configs::LootConfig*>(drop.Loot))
            if (auto* item = dynamic_cast<const T*>(loot->ItemConfig))
                return item;
    return nullptr;
}

// Stores ids rather than pointers. Callers that leave out the colour pass null to GetId.
static EquippedInventoryItem ItemAt(const Configs::AWearableMetaItemConfig* item, std::uint16_t level,
                                    const Configs::ItemColorConfig* color = nullptr)
{
    EquippedInventoryItem equipped{};
    equipped.ItemConfig = equipped.ItemConfig.GetId(item);
    equipped.Level = level;
    equipped.Color = equipped.Color.GetId(color);
    return equipped;
}

InventoryHelper::EquippedItems InventoryHelper::GetRandomEquippedItems(const Configs::PlayerClassConfig& playerClass,
                                                                       const Configs::EquipmentLevels& levels,
                                                                       Configs::LootDropTable* armor,
                                                                       const Configs::ItemColorConfig* color)
{
    auto& defaults = *Game().Items;
    // May still be null when the game has no such table; RandomItem does not use it then.
    if (!armor)
        armor = defaults.RandomArmorDropTable.Config();

    // each kind has a roll of its own
    auto draw = [&]<class T>(const AB<T>& otherwise) {
        // T follows from the type of the fallback. If a roll for the head yields only a body and
        // legs, the default head is worn. The item points to a config and not into the roll's
        // results, so the next roll does not disturb it.
        auto* item = RandomItem<T>(armor);
        return item ? item : otherwise.Config();
    };

    EquippedItems items{};
    items.Head = ItemAt(draw(defaults.DefaultHeadItem), levels.HeadLevel, color);
    items.Body = ItemAt(draw(defaults.DefaultBodyItem), levels.BodyLevel, color);
    items.Legs = ItemAt(draw(defaults.DefaultLegsItem), levels.LegsLevel, color);
    // From here on no colour is passed: only head, body and legs take it.
    items.Ring = ItemAt(draw(defaults.DefaultRingItem), levels.RingLevel);
    items.Wings = ItemAt(draw(defaults.DefaultWingsItem), levels.BackLevel);
    // The class's weapon is merely the fallback here, so a roll may arm the fighter with a weapon
    // that is not his class's default.
    items.WeaponPrimary =
        ItemAt(draw(playerClass.DefaultWeapon ? playerClass.DefaultWeapon : defaults.DefaultWeaponItem),
               levels.WeaponPrimaryLevel);
    // Not drawn; only its level comes from the given levels.
    items.WeaponSecondary = ItemAt(defaults.DefaultWeaponItem.Config(), levels.WeaponSecondaryLevel);
    items.SelectedPrimaryWeapon = true;
    return items;
}

// One card per skill, in the order of the config, with the id set and the other fields left at
// their initial values.
std::vector<InventoryHelper::Card> InventoryHelper::GetSkillsByClass(const Configs::PlayerClassConfig& playerClass)
{
    std::vector<Card> cards;
    for (auto& skill : playerClass.Skills)
        cards.push_back({skill.Id()});
    return cards;
}

std::vector<InventoryHelper::Card> InventoryHelper::GetSkillsByEquippedClass(const EquipmentData& equipment)
{
    // Only the class matters here; neither its level nor the worn items change the cards.
    return GetSkillsByClass(GetPlayerClassConfigByMetaData(equipment));
}

std::vector<InventoryHelper::Card> InventoryHelper::GetBuiltInSkills()
{
    // A list of one card for now; WithBuiltInSkills loops over it, so further entries would reach
    // every album.
    return {{Game().Skills->DefaultManeuver.Id()}};
}

std::vector<InventoryHelper::Card> InventoryHelper::GetAlbumByClass(const Configs::PlayerClassConfig& playerClass)
{
    return WithBuiltInSkills(GetSkillsByClass(playerClass));
}

}
