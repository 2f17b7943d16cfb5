#pragma once

#include "battle/foundation/components/inventory_components.h"

#include <array>
#include <optional>
#include <span>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Component::Inventory
{

// What a fighter can cast. Lists that are too short for the skills of a class have none.
struct CardExtensions
{
    // the empty card where there is none
    static Card GetCard(std::span<const Card> cards, int cardIndex);
    static Card GetManeuver(std::span<const Card> cards) { return GetCard(cards, Card::MANEUVER_INDEX); }

    static std::optional<std::array<Card, Card::SKILL_COUNT>> GetSkills(std::span<const Card> cards);
    static std::optional<Card> GetUltimateSkill(std::span<const Card> cards);

    // of all cards, in their order
    static std::vector<Configs::AbilityConfig*> GetAbilities(std::span<const Card> cards);
};

// What a fighter has left to use up.
struct ConsumableExtensions
{
    using Consumable = ResourceId<Configs::ConsumableConfig>;

    static constexpr int AnySlot = -1;

    // Takes one from the slot, or from the first that has one. False, and no change, when there is none.
    static bool TryRemoveConsumable(std::span<ConsumableSlot> slots, Consumable consumable, int consumableSlotNum);
    static bool TryToRemoveConsumableAtIndex(std::span<ConsumableSlot> slots, Consumable consumable, int i);
};

}
