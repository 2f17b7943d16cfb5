#include "battle/foundation/model/equipment_data.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Inventory
{

void InventoryEntity::Describe(Lib::Engine::TypeBuilder<InventoryEntity>& type)
{
    type.Define({FIELD(Id, .Json = "id")});
}

void Describe(Lib::Engine::EnumBuilder<InventoryItem::SlotType>& values)
{
    values.Define({VALUE(None), VALUE(Head), VALUE(Body), VALUE(Legs)});
}

void InventoryItem::Describe(Lib::Engine::TypeBuilder<InventoryItem>& type)
{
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
    type.Define<InventoryEntity>({
        FIELD(Level, .Json = "level"),
        FIELD(Tokens, .Json = "tokens"),
        FIELD(ConfigMetaId, .Json = "class"),
    });
}

void EquipmentData::Describe(Lib::Engine::TypeBuilder<EquipmentData>& type)
{
    type.Define({
        FIELD(BodyItem, .Json = "body"),
        FIELD(HeadItem, .Json = "head"),
        FIELD(LegsItem, .Json = "legs"),
        FIELD(Class, .Json = "class"),
    });
}

}
