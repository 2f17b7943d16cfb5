#include "config/abilities/weapon_config.h"

#include "battle/abilities/effects/effect_config.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/find_by_ability.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

static ByAbility<WeaponConfig> _abilityToWeaponMap;

WeaponConfig* WeaponConfig::GetWeaponByAbility(const AbilityConfig* ability)
{
    return FindByAbility(_abilityToWeaponMap, ability,
                         [](auto& weapon) { return weapon.Ability->Effect.Config() != nullptr; });
}

void WeaponConfig::StaticInit() { _abilityToWeaponMap.reset(); }

const WeaponConfig::WeaponAttachmentRef& WeaponConfig::GetAttachmentRef(bool menu, bool isMale) const
{
    if (!menu)
        return _gameAttachmentRef;
    return isMale ? _menuAttachmentRefMale : _menuAttachmentRefFemale;
}

App::Client::Battle::Views::Equipment::Attachment::WeaponAttachmentRequest
WeaponConfig::GetAttachmentRequest(bool menu, bool isMale) const
{
    return {GetAttachmentRef(menu, isMale), Grade, !menu, static_cast<int>(WeaponAnimation)};
}

float WeaponConfig::GetAverageDamage() const
{
    using Lib::NodeGraph::Parameter;

    auto& parameters = Ability->Parameters;
    auto* damage = parameters.TryGetParameter<Parameter<float>>("damage");
    auto* maxDamage = parameters.TryGetParameter<Parameter<float>>("max_damage");
    return damage && maxDamage ? (damage->GetValue<float>() + maxDamage->GetValue<float>()) * 0.5f : 0;
}

void WeaponConfig::Describe(Lib::Engine::TypeBuilder<WeaponConfig>& type)
{
    type.Define<AWearableMetaItemConfig>({
        FIELD(Placeholder, .Json = "_placeholder"),
        FIELD(Ability, .Json = "AbilityConfig"),
        FIELD(_gameAttachmentRef),
        FIELD(_menuAttachmentRefMale, .Former = "_menuAttachmentRef"),
        FIELD(_menuAttachmentRefFemale),
        FIELD(IsRanged, .Json = "_isRangedWeapon"),
        FIELD(WeaponAnimation),
        FIELD(Attributes),
    });
}

}
