/*
 * Finds the card for an ability, and through it the picture, in one table that all callers share.
 * Once built, the table stays as it is until StaticInit() drops it, even if the flags change.
 */
#include "config/abilities/card_config.h"

#include "config/ab/ab_config.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/find_by_ability.h"
#include "engine/base/text.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

static ByAbility<CardConfig> _abilityToCardMap;

static bool IsDebugCard(const CardConfig& card)
{
    using Lib::Engine::ToLower;
    // Both sides are lowered, so "my_debugcard_1" counts as a debug card too.
    return ToLower(card.Name()).contains(ToLower(CardConfig::DEBUG_CARD_NAME));
}

CardConfig* CardConfig::GetCardByAbility(const AbilityConfig* ability)
{
    // Debug cards are left out while the table is built, so none can displace a real card with the
    // same ability.
    return FindByAbility(_abilityToCardMap, ability, [](auto& card) { return !IsDebugCard(card); });
}

Lib::Engine::Ref<Lib::Engine::Sprite> CardConfig::GetSpriteByAbility(const AbilityConfig* ability)
{
    auto* card = GetCardByAbility(ability);
    return card ? card->Sprite() : nullptr;
}

void CardConfig::StaticInit() { _abilityToCardMap.reset(); }

void CardConfig::Describe(Lib::Engine::TypeBuilder<CardConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig, IImportableConfig>({
        FIELD(Ability, .Json = "_ability", .Former = "Ability"),
        FIELD(_localizationId),
        FIELD(_color),
        FIELD(_sprite, .Former = "Sprite"),
        FIELD(Level, .Json = "_level"),
        FIELD(AnalyticsId, .Json = "_metaUid"),
        FIELD(TutorialVideo, .Json = "_tutorialVideo"),
        FIELD(Attributes),
    });
}

}
