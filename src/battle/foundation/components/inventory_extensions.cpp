/*
 * Looks up cards and abilities in lists whose first three entries are the skills, and takes single
 * units out of consumable slots. It keeps no state of its own: everything works on the caller's
 * spans, and only the removal of a consumable writes to them.
 */
#include "battle/foundation/components/inventory_extensions.h"

#include "config/abilities/ability_config.h"
#include "config/abilities/card_config.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::Component::Inventory
{

Card CardExtensions::GetCard(std::span<const Card> cards, int cardIndex)
{
    return cardIndex >= 0 && std::size_t(cardIndex) < cards.size() ? cards[std::size_t(cardIndex)] : Card{};
}

std::optional<std::array<Card, Card::SKILL_COUNT>> CardExtensions::GetSkills(std::span<const Card> cards)
{
    // first<3>() below is undefined on a shorter span, so this check has to come before it.
    if (cards.size() < Card::SKILL_COUNT)
        return {};
    std::array<Card, Card::SKILL_COUNT> skills;
    std::ranges::copy(cards.first<Card::SKILL_COUNT>(), skills.begin());
    return skills;
}

static Configs::AbilityConfig* AbilityOf(Card card)
{
    auto* config = card.Config();
    return config ? config->Ability.Config() : nullptr;
}

// The first ultimate in card order wins. The maneuver is never looked at, and a card without a
// config or ability is passed over.
std::optional<Card> CardExtensions::GetUltimateSkill(std::span<const Card> cards)
{
    if (auto skills = GetSkills(cards))
        for (auto skill : *skills)
            if (auto* ability = AbilityOf(skill); ability && ability->IsUltimate)
                return skill;
    return {};
}

// A card without an ability leaves a null in its place, so that index i of the result still
// belongs to card i. Callers have to check each entry.
std::vector<Configs::AbilityConfig*> CardExtensions::GetAbilities(std::span<const Card> cards)
{
    if (cards.size() < Card::SKILL_COUNT)
        return {};
    std::vector<Configs::AbilityConfig*> abilities;
    std::ranges::transform(cards, std::back_inserter(abilities), AbilityOf);
    return abilities;
}

bool ConsumableExtensions::TryRemoveConsumable(std::span<ConsumableSlot> slots, Consumable consumable,
                                               int consumableSlotNum)
{
    // A named slot is the only one tried; there is no fallback to another slot that holds the same
    // consumable.
    if (consumableSlotNum != AnySlot)
        return TryToRemoveConsumableAtIndex(slots, consumable, consumableSlotNum);
    for (int i = 0; i < int(slots.size()); ++i)
        if (TryToRemoveConsumableAtIndex(slots, consumable, i))
            return true;
    return false;
}

bool ConsumableExtensions::TryToRemoveConsumableAtIndex(std::span<ConsumableSlot> slots, Consumable consumable, int i)
{
    if (i < 0 || std::size_t(i) >= slots.size())
        return false;
    auto& slot = slots[std::size_t(i)];
    // A used-up slot keeps its ConfigId, so the count needs its own test: one less than 0 would
    // wrap to 65535.
    if (slot.ConfigId != consumable || slot.Count == 0)
        return false;
    --slot.Count;
    return true;
}

}
