#include "net/meta/protocol/inventory_api.h"

#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::HttpCalls::RequestBody
{

void EquipmentUpdate::Describe(Lib::Engine::TypeBuilder<EquipmentUpdate>& type)
{
    type.Define({
        FIELD(Body, .Json = "body"),
        FIELD(Head, .Json = "head"),
        FIELD(Legs, .Json = "legs"),
        FIELD(Class, .Json = "class"),
    });
}

EquipmentUpdate EquipmentUpdate::From(const HttpResponse::Models::EquipmentData& equipment)
{
    auto idOf = [](const auto& entity) { return entity ? std::optional(entity->Id) : std::nullopt; };
    return {idOf(equipment.BodyItem), idOf(equipment.HeadItem), idOf(equipment.LegsItem), idOf(equipment.Class)};
}

}

namespace Api::Protocol::Message::HttpResponse::Models
{

void InventoryData::Describe(Lib::Engine::TypeBuilder<InventoryData>& type)
{
    type.Define({
        FIELD(Crates, .Json = "crates"),
        FIELD(Items, .Json = "items"),
        FIELD(LastEntityId, .Json = "last_id"),
        FIELD(Classes, .Json = "classes"),
        FIELD(Colors, .Json = "colors"),
        FIELD(Models, .Json = "models"),
    });
}

void PlayerInventoryResult::Describe(Lib::Engine::TypeBuilder<PlayerInventoryResult>& type)
{
    type.Define({
        FIELD(Equipment, .Json = "equipment"),
        FIELD(Inventory, .Json = "inventory"),
    });
}

void EquipmentUpdateData::Describe(Lib::Engine::TypeBuilder<EquipmentUpdateData>& type)
{
    type.Define({
        FIELD(Equipment, .Json = "equipment"),
        FIELD(Inventory, .Json = "inventory"),
    });
}

void ItemLevelUpResult::Describe(Lib::Engine::TypeBuilder<ItemLevelUpResult>& type)
{
    type.Define<EquipmentUpdateData>({FIELD(Fee, .Json = "fee")});
}

}

namespace Api::Protocol::Message::HttpCalls
{

EquipmentUpdateRequest::EquipmentUpdateRequest(RequestBody::EquipmentUpdate equipment) : Equipment(equipment) {}

void EquipmentUpdateRequest::Describe(Lib::Engine::TypeBuilder<EquipmentUpdateRequest>& type)
{
    type.Define<HttpRequestBase>({FIELD(Equipment, .Json = "equipment")});
}

ItemLevelUpRequest::ItemLevelUpRequest(std::uint32_t targetId, std::vector<std::uint32_t> itemIds)
    : TargetId(targetId),
      ItemIds(std::move(itemIds))
{}

void ItemLevelUpRequest::Describe(Lib::Engine::TypeBuilder<ItemLevelUpRequest>& type)
{
    type.Define<HttpRequestBase>({
        FIELD(TargetId, .Json = "target_id"),
        FIELD(ItemIds, .Json = "item_ids"),
    });
}

ClassLevelUpRequest::ClassLevelUpRequest(std::string playerClass) : Class(std::move(playerClass)) {}

void ClassLevelUpRequest::Describe(Lib::Engine::TypeBuilder<ClassLevelUpRequest>& type)
{
    type.Define<HttpRequestBase>({FIELD(Class, .Json = "class")});
}

void ItemChangeColorsRequest::Target::Describe(Lib::Engine::TypeBuilder<Target>& type)
{
    type.Define({
        FIELD(TargetId, .Json = "target_id"),
        FIELD(Color, .Json = "color"),
    });
}

ItemChangeColorsRequest::ItemChangeColorsRequest(std::vector<Target> targets) : Targets(std::move(targets)) {}

void ItemChangeColorsRequest::Describe(Lib::Engine::TypeBuilder<ItemChangeColorsRequest>& type)
{
    type.Define<HttpRequestBase>({FIELD(Targets, .Json = "targets")});
}

void ItemChangeModelsRequest::Target::Describe(Lib::Engine::TypeBuilder<Target>& type)
{
    type.Define({
        FIELD(TargetId, .Json = "target_id"),
        FIELD(Model, .Json = "model"),
    });
}

ItemChangeModelsRequest::ItemChangeModelsRequest(std::vector<Target> targets) : Targets(std::move(targets)) {}

void ItemChangeModelsRequest::Describe(Lib::Engine::TypeBuilder<ItemChangeModelsRequest>& type)
{
    type.Define<HttpRequestBase>({FIELD(Targets, .Json = "targets")});
}

}
