#include "config/abilities/card_config.h"

#include "config/ab/ab_config.h"
#include "config/abilities/ability_config.h"
#include "config/resources/resource_provider.h"
#include "engine/base/text.h"
#include "engine/describe/type_builder.h"

#include <optional>
#include <unordered_map>

namespace Mechanic::Battle::Impl::Shared::Configs
{

static std::optional<std::unordered_map<const AbilityConfig*, CardConfig*>> _abilityToCardMap;

static bool IsDebugCard(const CardConfig& card)
{
    using Lib::Engine::ToLower;
    return ToLower(card.Name()).contains(ToLower(CardConfig::DEBUG_CARD_NAME));
}

CardConfig* CardConfig::GetCardByAbility(const AbilityConfig* ability)
{
    if (!ability)
        throw Lib::Engine::ArgumentNullError("ability");

    if (!_abilityToCardMap)
    {
        _abilityToCardMap.emplace();
        for (auto* card : Lib::Engine::Resources::ResourceProvider::Instance().Resources<CardConfig>())
            if (auto* skill = card->Ability.Config(); skill && !IsDebugCard(*card))
                (*_abilityToCardMap)[skill] = card;
    }

    auto found = _abilityToCardMap->find(ability);
    return found == _abilityToCardMap->end() ? nullptr : found->second;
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
