#pragma once

#include "config/forward.h"
#include "engine/describe/forward.h"

#include <cstdint>
#include <optional>
#include <string>

// What a player owns and wears, as the meta server tells it.
namespace Api::Protocol::Message::HttpResponse::Models
{

struct InventoryEntity
{
    std::uint32_t Id = 0;

    static void Describe(Lib::Engine::TypeBuilder<InventoryEntity>& type);
};

struct InventoryItem : InventoryEntity
{
    enum class SlotType : std::int32_t
    {
        None = 0,
        Head = 1,
        Body = 2,
        Legs = 3,
    };

    std::string ConfigMetaId;
    std::int32_t Level = 0;
    std::int32_t Experience = 0;
    SlotType Slot = SlotType::None;
    // ids of configs, empty for the item's own
    std::string Color;
    std::string Model;

    // An item that nobody owns: it has no id.
    static InventoryItem FromConfig(const Mechanic::Battle::Impl::Shared::Configs::AWearableMetaItemConfig& config,
                                    std::int32_t level);
    // none for what isn't worn on head, body or legs
    static SlotType GetSlotTypeByConfig(const Mechanic::Battle::Impl::Shared::Configs::AWearableMetaItemConfig& config);

    static void Describe(Lib::Engine::TypeBuilder<InventoryItem>& type);
};
void Describe(Lib::Engine::EnumBuilder<InventoryItem::SlotType>& values);

struct InventoryPlayerClass : InventoryEntity
{
    std::int32_t Level = 0;
    std::int32_t Tokens = 0;
    std::string ConfigMetaId;

    // at level 1
    static InventoryPlayerClass FromConfig(const Mechanic::Battle::Impl::Shared::Configs::PlayerClassConfig& config);

    static void Describe(Lib::Engine::TypeBuilder<InventoryPlayerClass>& type);
};

struct EquipmentData
{
    std::optional<InventoryItem> BodyItem;
    std::optional<InventoryItem> HeadItem;
    std::optional<InventoryItem> LegsItem;
    std::optional<InventoryPlayerClass> Class;

    static void Describe(Lib::Engine::TypeBuilder<EquipmentData>& type);
};

}
