#pragma once

#include "battle/foundation/components/inventory_components.h"

#include <vector>

namespace Api::Protocol::Message::HttpResponse::Models
{

struct EquipmentData;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

struct EquipmentLevels;

}

namespace Mechanic::Battle::Impl::Shared
{

// What a fighter starts a battle with: made of a player's own equipment, drawn at random, or of the defaults.
struct InventoryHelper
{
    using PlayerClassComponent = Component::Inventory::PlayerClassComponent;
    using EquippedItems = Component::Inventory::EquippedItems;
    using Card = Component::Inventory::Card;
    using EquipmentData = Api::Protocol::Message::HttpResponse::Models::EquipmentData;

    // Unknown ids give the defaults.
    static PlayerClassComponent GetEquippedClassByMetaData(const EquipmentData& equipment);
    static Configs::PlayerClassConfig& GetPlayerClassConfigByMetaData(const EquipmentData& equipment);
    static EquippedItems GetEquippedItemsByMetaData(const EquipmentData& equipment);
    static std::vector<Card> GetAlbumByMetaData(const EquipmentData& equipment);

    static PlayerClassComponent GetDefaultClass();
    static EquippedItems GetDefaultEquippedItems(const Configs::PlayerClassConfig& playerClass);

    // Of a table's lowest category. A roll without a class gives the default one.
    static PlayerClassComponent GetRandomClass(Configs::LootDropTable& classes);

    // Clothes and weapon are drawn from the table, or from the items config's own. Where that has none, any item will
    // do, and the given table isn't rolled. What is not drawn is the default. The colour, if any, is for the clothes.
    static EquippedItems GetRandomEquippedItems(const Configs::PlayerClassConfig& playerClass,
                                                const Configs::EquipmentLevels& levels, Configs::LootDropTable* armor,
                                                const Configs::ItemColorConfig* color);

    static std::vector<Card> GetSkillsByClass(const Configs::PlayerClassConfig& playerClass);
    static std::vector<Card> GetSkillsByEquippedClass(const EquipmentData& equipment);
    static std::vector<Card> GetBuiltInSkills();

    // the skills of the class, then the maneuver that everybody has
    static std::vector<Card> GetAlbumByClass(const Configs::PlayerClassConfig& playerClass);
};

}
