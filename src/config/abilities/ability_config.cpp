/*
 * Answers what an ability's fields alone don't settle: the cooldown in force, whether casting
 * counts as instant, whether a bot's mode permits it, and whether a fighter has it as attack,
 * maneuver or skill. The rest describes the authored fields, private ones included, to the engine.
 */
#include "config/abilities/ability_config.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/inventory_extensions.h"
#include "config/ab/ab_config.h"
#include "config/abilities/card_config.h"
#include "config/abilities/weapon_config.h"
#include "config/app_settings/app_settings.h"
#include "core/math/vector_extension.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

float AbilityConfig::CooldownDuration() const
{
    // An override of 0 still wins, since the authored value is used only when there is no
    // override.
    return App::Settings::AppSettings::TryGetAbilityCooldownOverride().value_or(_cooldownDuration);
}

bool AbilityConfig::HasInstantCasting() const
{
    // Compared with a tolerance, so a tiny duration is instant too. Walking, rotating and
    // interruption by attacks depend on this answer.
    return Lib::Engine::Mathematics::VectorExtension::IsApproximatelyZero(CastingDuration);
}

bool AbilityConfig::IsAllowedToUseForBot(const Server::Bots::Execution::BotAbilityModeData& mode) const
{
    // One shared tag is enough, but no blocked tag may be shared. If the mode allows Movement and
    // Control (4 + 16 = 20), an ability tagged Offense and Movement (6) shares 4 and passes,
    // unless its blocked tags hold Movement or Control. An ability without tags never passes.
    return AbilityTagExtensions::IsIntersecting(AbilityTags, mode.AllowedAbilities) &&
           !AbilityTagExtensions::IsIntersecting(AbilityBlockedTags, mode.AllowedAbilities);
}

AbilityType AbilityConfig::GetAbilityType(std::span<const Component::Inventory::Card> cards,
                                          const Component::Inventory::EquippedItems& equippedItems) const
{
    // The active weapon is asked first, so an ability that weapon and maneuver share counts as an
    // attack.
    if (auto* weapon = equippedItems.ActiveWeaponConfig(); weapon && weapon->Ability == this)
        return AbilityType::Attack;
    if (auto* maneuver = Component::Inventory::CardExtensions::GetManeuver(cards).Config();
        maneuver && maneuver->Ability == this)
        return AbilityType::Maneuver;
    // Also the answer for an ability that none of the cards gives; Consumable and PowerUp are
    // never returned.
    return AbilityType::Skill;
}

void AbilityConfig::CastingVfxConfig::Describe(Lib::Engine::TypeBuilder<CastingVfxConfig>& type)
{
    type.Define({
        FIELD(Animation),
        FIELD(EffectBlueprint),
        FIELD(InterruptedVFx),
        FIELD(InterruptedVfxAttachPlace),
    });
}

void AbilityConfig::Describe(Lib::Engine::TypeBuilder<AbilityConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig, IImportableConfig>({
        FIELD(IsUltimate),
        FIELD(CooldownCount),
        FIELD(_cooldownDuration),
        FIELD(CooldownRollbackFactor),
        FIELD(Parameters),
        FIELD(Effect, .Json = "_effect"),
        FIELD(CastingSpoilerVisual),
        FIELD(_autoAimRadius),
        FIELD(TargetsEnemy),
        FIELD(_allowSelectPosition),
        FIELD(_forgetOffendedTargetRadius),
        FIELD(_requiresTarget),
        FIELD(_tracksTarget),
        FIELD(RequiresLineOfSight),
        FIELD(InteractiveCasting),
        FIELD(CastingDuration),
        FIELD(_isInterruptedByAttack),
        FIELD(AllowCancellationByAction),
        FIELD(_allowWalking),
        FIELD(_allowRotating),
        FIELD(AllowInstantConsumables),
        FIELD(AllowInterruptByDistance),
        FIELD(InterruptDistance),
        FIELD(CastingVfx),
        FIELD(ExecutionAnimation),
        FIELD(DirectionLockDuration),
        FIELD(RevealsCasterInBushes),
        FIELD(InterruptsRegeneration),
        FIELD(AbilityTags),
        FIELD(AbilityBlockedTags),
        FIELD(CanUseAbilityThroughColliders),
    });
}

}
