/*
 * Fills the inventory of a fighter that already exists. Each path settles a class, worn items and
 * an album of cards, from metadata, by chance or from defaults, and Equip writes the three.
 * Consumables are a step of their own: the bot and dummy functions take it themselves,
 * InitEquipment does not, so its callers have to, as CreateEquippedHuman does. The fighter needs
 * the components of GetPlayerArchetype, because they are set and fetched here, not added.
 */
#include "battle/foundation/factory/equip_fighter.h"

#include "battle/foundation/factory/create_fighter.h"
#include "battle/foundation/factory/inventory_helper.h"
#include "config/app_settings/app_settings.h"
#include "config/bots/equipment_levels.h"
#include "config/classes/player_class_config.h"
#include "config/game_config/game_config_provider.h"
#include "config/items/item_color_config.h"
#include "config/items/items_config.h"
#include "engine/base/checked.h"
#include "engine/base/random.h"
#include "engine/ecs/buffer.h"
#include "engine/ecs/entity_manager.h"

namespace Mechanic::Battle::Impl::Shared
{

using namespace Component::Inventory;
using ECS::Buffer;

// Some callers pass temporary vectors as cards. These live until the call's full expression ends,
// so nothing may keep the span beyond it.
static void Equip(ECS::EntityManager& entities, Entity fighter, const PlayerClassComponent& playerClass,
                  const EquippedItems& items, std::span<const Card> cards)
{
    entities.Set(fighter, playerClass);
    entities.Set(fighter, items);
    entities.Get<Buffer<Card>>(fighter).Assign(cards);
}

void InitEquipment(ECS::EntityManager& entities, Entity fighter, const InventoryHelper::EquipmentData& equipment)
{
    // Replaces the whole equipment, class and cards included, not just the armour. The type of the
    // last argument picks the other overload, so this does not call itself.
    if (App::Settings::AppSettings::IsRandomArmorInventory())
        return InitEquipment(entities, fighter, Configs::EquipmentLevels::GetMinLevelEquipment());
    Equip(entities, fighter, InventoryHelper::GetEquippedClassByMetaData(equipment),
          InventoryHelper::GetEquippedItemsByMetaData(equipment), InventoryHelper::GetAlbumByMetaData(equipment));
}

void InitEquipment(ECS::EntityManager& entities, Entity fighter, const Configs::EquipmentLevels& levels)
{
    auto playerClass = InventoryHelper::GetDefaultClass();
    auto& config = Lib::Engine::Deref(playerClass.Config());
    // The two nulls stand for the game's own drop table and for no colour.
    Equip(entities, fighter, playerClass, InventoryHelper::GetRandomEquippedItems(config, levels, nullptr, nullptr),
          InventoryHelper::GetAlbumByClass(config));
}

void InitBotInventory(ECS::EntityManager& entities, Entity fighter, EquippedItems items,
                      PlayerClassComponent playerClass, std::span<const Card> skills, float coloredEquipmentChance)
{
    // One roll decides for the whole outfit: at a chance of 0.25 a roll of 0.1 colours it and a
    // roll of 0.7 leaves it as it came. The items are a by-value parameter, so the caller's own
    // stay as they are.
    if (Lib::Engine::Random::Float() <= coloredEquipmentChance)
        items.SetAllEquipmentColor(&Configs::ItemColorConfig::GetRandomColor());
    Equip(entities, fighter, playerClass, items, skills);
    InitDefaultConsumables(entities, fighter, false);
}

void InitDummyInventory(ECS::EntityManager& entities, Entity fighter)
{
    auto playerClass = InventoryHelper::GetDefaultClass();
    auto& config = Lib::Engine::Deref(playerClass.Config());
    Equip(entities, fighter, playerClass, InventoryHelper::GetDefaultEquippedItems(config),
          InventoryHelper::GetAlbumByClass(config));
    InitDefaultConsumables(entities, fighter, false);
}

Component::Subject CreateEquippedHuman(ECS::EntityManager& entities, Component::Identity identity, Vector2 place,
                                       std::int32_t teamId, const InventoryHelper::EquipmentData& equipment,
                                       bool hasNoConsumables)
{
    auto playerClass = InventoryHelper::GetEquippedClassByMetaData(equipment);
    // The base stats depend on class and level, so both are read from the equipment before the
    // fighter exists. A missing class config throws while there is no entity to clean up.
    auto& stats = Lib::Engine::Deref(playerClass.Config()).GetStatsForLevel(playerClass.Level);
    auto& config = Configs::GameConfigProvider::Instance().GetGameConfig().PlayerConfig;
    auto fighter = CreateHumanPlayerSubjectAtPosition(entities, config, stats, identity, place, teamId);
    InitDefaultConsumables(entities, fighter.Entity, hasNoConsumables);
    InitEquipment(entities, fighter.Entity, equipment);
    return fighter;
}

void InitDefaultConsumables(ECS::EntityManager& entities, Entity fighter, bool shouldBeEmpty)
{
    auto& game = Configs::GameConfigProvider::Instance().GetGameConfig();
    auto slots = game.Items->GetDefaultConsumableSlots();
    // Only the counts go to zero, the slots stay: counts of 2 and 1 become 0 and 0, still in two
    // slots.
    if (shouldBeEmpty)
        for (auto& slot : slots)
            slot.Count = 0;
    entities.Get<Buffer<ConsumableSlot>>(fighter).Assign(slots);
}

}
