#pragma once

#include "battle/foundation/battle_types.h"
#include "config/abilities/consumable_family.h"
#include "config/forward.h"
#include "config/items/item_slot.h"

#include <cstdint>
#include <optional>

namespace Mechanic::Battle::Impl::Server::Loot
{

struct DroppedItem;

}

namespace Api::Protocol::Message::HttpResponse::Models
{

struct InventoryItem;

}

// What a fighter wears and carries.
namespace Mechanic::Battle::Impl::Shared::Component::Inventory
{

struct EquippedInventoryItem
{
    ResourceId<Configs::AWearableMetaItemConfig> ItemConfig;
    std::uint16_t Level;
    // both empty for the item's own
    ResourceId<Configs::AItemModelConfigBase> Model;
    ResourceId<Configs::ItemColorConfig> Color;

    // The default item of a kind, at level 1.
    template <class T>
    static EquippedInventoryItem FromDefault();
    // An item that a player owns; the default one for none and for an unknown id.
    template <class T>
    static EquippedInventoryItem
    FromMetaData(const std::optional<Api::Protocol::Message::HttpResponse::Models::InventoryItem>& inventoryItem);
    // The class's weapon, at level 1.
    static EquippedInventoryItem WeaponFromPlayerClass(const Configs::PlayerClassConfig& playerClass);

    // how it looks; no model for what has none to choose
    Configs::AItemModelConfigBase* ModelOrDefault() const;
    Configs::ItemColorConfig* ColorOrDefault() const;

    // what it does to its wearer's stats
    const Configs::StatsModifier& GetStats() const;

    // What another item would be to the wearer of this one.
    Loot::ItemComparison CompareWithLevel(const Configs::AWearableItemConfig& otherItem,
                                          std::uint16_t otherItemLevel) const;

    void Serialize(INetworkStream& stream)
    {
        ItemConfig.Serialize(stream);
        stream.Process(Level);
        Model.Serialize(stream);
        Color.Serialize(stream);
    }

    // looks don't count
    bool operator==(const EquippedInventoryItem& other) const
    {
        return ItemConfig == other.ItemConfig && Level == other.Level;
    }

    static void Describe(Lib::Engine::TypeBuilder<EquippedInventoryItem>& type);
};

struct EquippedItems
{
    EquippedInventoryItem Head;
    EquippedInventoryItem Body;
    EquippedInventoryItem Legs;
    EquippedInventoryItem WeaponPrimary;
    EquippedInventoryItem WeaponSecondary;
    // which weapon is in hand
    bool SelectedPrimaryWeapon;
    EquippedInventoryItem Ring;
    EquippedInventoryItem Wings;

    const EquippedInventoryItem& ActiveWeapon() const
    {
        return SelectedPrimaryWeapon ? WeaponPrimary : WeaponSecondary;
    }
    const EquippedInventoryItem& InactiveWeapon() const
    {
        return SelectedPrimaryWeapon ? WeaponSecondary : WeaponPrimary;
    }
    // None without a weapon; another item in its place is a CastError.
    Configs::WeaponConfig* ActiveWeaponConfig() const;
    Configs::WeaponConfig* InactiveWeaponConfig() const;
    // with which he attacks; none without a weapon, or for one that can't
    Configs::AbilityConfig* ActiveWeaponAbility() const;
    void SelectWeapon(bool selectPrimaryWeapon) { SelectedPrimaryWeapon = selectPrimaryWeapon; }

    // an empty one for no slot; an unknown slot is logged too
    EquippedInventoryItem GetItemBySlot(Configs::ItemSlot itemSlot) const;

    // of head, body and legs
    void SetAllEquipmentColor(const Configs::ItemColorConfig* color);

    // than what is worn in its place; a weapon's place is the one in hand
    bool IsBetter(const Configs::AWearableItemConfig* itemToApply, std::uint16_t level) const;

    // Puts the item on and returns what was worn. Model and colour may be none. What nobody can wear is logged and
    // changes nothing.
    std::optional<Server::Loot::DroppedItem> Replace(const Configs::AWearableItemConfig* itemToApply,
                                                     std::uint16_t level, const Configs::AItemModelConfigBase* model,
                                                     const Configs::ItemColorConfig* color);
    std::optional<Server::Loot::DroppedItem> ReplaceIfBetter(const Configs::AWearableItemConfig* itemToApply,
                                                             std::uint16_t level,
                                                             const Configs::AItemModelConfigBase* model,
                                                             const Configs::ItemColorConfig* color);

    void Serialize(INetworkStream& stream)
    {
        for (auto* item : {&Head, &Body, &Legs, &WeaponPrimary, &WeaponSecondary})
            item->Serialize(stream);
        stream.Process(SelectedPrimaryWeapon);
        Ring.Serialize(stream);
        Wings.Serialize(stream);
    }

    static void Describe(Lib::Engine::TypeBuilder<EquippedItems>& type);
};
static_assert(sizeof(EquippedItems) == 58);

struct PlayerClassComponent
{
    ResourceId<Configs::PlayerClassConfig> ConfigId;
    std::uint8_t Level;

    Configs::PlayerClassConfig* Config() const;
    void SetConfig(const Configs::PlayerClassConfig* config);

    void Serialize(INetworkStream& stream)
    {
        ConfigId.Serialize(stream);
        stream.Process(Level);
    }
};

// The skills of the class, then the maneuver.
struct Card
{
    static constexpr int InnerCapacity = 5;
    static constexpr int SKILL_COUNT = 3;
    static constexpr int MANEUVER_INDEX = 3;
    static constexpr int ALL_CARDS_COUNT = 4;

    ResourceId<Configs::CardConfig> ConfigId;

    Configs::CardConfig* Config() const;

    bool operator==(const Card&) const = default;

    static void Describe(Lib::Engine::TypeBuilder<Card>& type);
};

struct ConsumableSlot
{
    static constexpr int InnerCapacity = 5;

    Configs::Consumables::ConsumableFamily ConsumableFamily;
    ResourceId<Configs::ConsumableConfig> ConfigId;
    std::uint16_t Count;

    ConsumableSlot() = default;
    // no more than the consumable's capacity, and none of no consumable
    ConsumableSlot(Configs::Consumables::ConsumableFamily consumableFamily,
                   ResourceId<Configs::ConsumableConfig> configId, std::uint16_t count);

    static void Describe(Lib::Engine::TypeBuilder<ConsumableSlot>& type);

private:
    void CheckConfig();
};

}

template <>
struct std::hash<Mechanic::Battle::Impl::Shared::Component::Inventory::Card>
{
    std::size_t operator()(Mechanic::Battle::Impl::Shared::Component::Inventory::Card card) const noexcept
    {
        return card.ConfigId.Value();
    }
};
