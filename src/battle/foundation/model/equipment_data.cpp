/*
 * Builds inventory records from item and class configs, and gives the fields of all equipment
 * records their JSON names. FromConfig copies the config's id and sets the level, while the fields
 * it doesn't name keep their defaults. Items and classes share the base InventoryEntity, which
 * brings the id.
 */
#include "battle/foundation/model/equipment_data.h"

#include "config/classes/player_class_config.h"
#include "config/items/wearable_item_config.h"
#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::HttpResponse::Models
{

using namespace Mechanic::Battle::Impl::Shared;

InventoryItem InventoryItem::FromConfig(const Configs::AWearableMetaItemConfig& config, std::int32_t level)
{
    InventoryItem item;
    item.ConfigMetaId = config.MetaUid;
    item.Level = level;
    // Taken from the config, so the slot can't disagree with the item.
    item.Slot = GetSlotTypeByConfig(config);
    return item;
}

InventoryItem::SlotType InventoryItem::GetSlotTypeByConfig(const Configs::AWearableMetaItemConfig& config)
{
    switch (config.ItemSlot())
    {
    case Configs::ItemSlot::Head:
        return SlotType::Head;
    case Configs::ItemSlot::Body:
        return SlotType::Body;
    case Configs::ItemSlot::Legs:
        return SlotType::Legs;
    default:
        // An item for any other slot isn't refused but gets None, which the caller has to expect.
        return SlotType::None;
    }
}

InventoryPlayerClass InventoryPlayerClass::FromConfig(const Configs::PlayerClassConfig& config)
{
    InventoryPlayerClass playerClass;
    // A class made from its config starts at level 1, whereas an item gets its level from the
    // caller.
    playerClass.Level = 1;
    playerClass.ConfigMetaId = config.MetaUid;
    return playerClass;
}

void InventoryEntity::Describe(Lib::Engine::TypeBuilder<InventoryEntity>& type)
{
    type.Define({FIELD(Id, .Json = "id")});
}

void Describe(Lib::Engine::EnumBuilder<InventoryItem::SlotType>& values)
{
    // None is the only value without a lower-case name of its own.
    values.Define({VALUE(None), VALUE(Head, "head"), VALUE(Body, "body"), VALUE(Legs, "legs")});
}

void InventoryItem::Describe(Lib::Engine::TypeBuilder<InventoryItem>& type)
{
    // Naming the base adds its "id" to the fields below.
    type.Define<InventoryEntity>({
        FIELD(ConfigMetaId, .Json = "item"),
        FIELD(Level, .Json = "level"),
        FIELD(Experience, .Json = "exp"),
        FIELD(Slot, .Json = "slot"),
        FIELD(Color, .Json = "color"),
        FIELD(Model, .Json = "model"),
    });
}

void InventoryPlayerClass::Describe(Lib::Engine::TypeBuilder<InventoryPlayerClass>& type)
{
    // ConfigMetaId is called "class" here but "item" in InventoryItem, so the two can't be read as
    // each other.
    type.Define<InventoryEntity>({
        FIELD(Level, .Json = "level"),
        FIELD(Tokens, .Json = "tokens"),
        FIELD(ConfigMetaId, .Json = "class"),
    });
}

void EquipmentData::Describe(Lib::Engine::TypeBuilder<EquipmentData>& type)
{
    // These names match those of the slot values, but here each is a field that holds the item
    // itself.
    type.Define({
        FIELD(BodyItem, .Json = "body"),
        FIELD(HeadItem, .Json = "head"),
        FIELD(LegsItem, .Json = "legs"),
        FIELD(Class, .Json = "class"),
    });
}

}
