/*
 * Translates a pressed button into the ability config, its type and the card slot, using the
 * weapon in hand and the player's cards. A missing weapon or card gives a null Config, which
 * callers have to expect.
 */
#include "battle/abilities/casting/action_ability.h"

#include "battle/foundation/components/inventory_extensions.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/card_config.h"
#include "config/abilities/weapon_config.h"
#include "config/classes/skills_config.h"
#include "config/game_config/game_config_provider.h"
#include "engine/base/checked.h"

namespace Mechanic::Battle::Impl::Shared
{

using Component::Inventory::CardExtensions;
using Configs::AbilityType;
using Mechanic::Inventory::Model::AbilityActionEnum;

static const Configs::AbilityConfig* AbilityOf(const Configs::CardConfig* card)
{
    return card ? card->Ability.Config() : nullptr;
}

ActionAbility ActionAbility::Find(AbilityActionEnum action, const Configs::WeaponConfig* weapon, Cards cards)
{
    // The number of the action doubles as the index of the card, so the order of AbilityActionEnum
    // and that of the cards belong together.
    auto slot = static_cast<std::int32_t>(action);
    switch (action)
    {
    case AbilityActionEnum::Attack:
        return {weapon ? weapon->Ability.Config() : nullptr, AbilityType::Attack};
    case AbilityActionEnum::Maneuver:
        return {AbilityOf(CardExtensions::GetManeuver(cards).Config()), AbilityType::Maneuver};
    case AbilityActionEnum::Skill1:
    case AbilityActionEnum::Skill2:
    case AbilityActionEnum::Skill3:
        return {AbilityOf(CardExtensions::GetCard(cards, slot).Config()), AbilityType::Skill, slot};
    case AbilityActionEnum::DebugSkillCard:
        // The debug card comes from the game config, not from the player's cards. If its number is
        // not below the count of cards, the button casts nothing.
        if (slot < std::ssize(cards))
        {
            auto& skills = Lib::Engine::Deref(Configs::GameConfigProvider::Instance().GetGameConfig().Skills.Config());
            return {AbilityOf(skills.DebugSkillCard.Config()), AbilityType::Skill, slot};
        }
        [[fallthrough]];
    default:
        return {};
    }
}

}
