/*
 * Carries out a cast that is ready: a charge is spent, the ability's effect is created for the
 * chosen aim, and clients, battle pass and statistics are told. ExecuteAbility runs these steps in
 * a fixed order and leaves at the first one that fails, so no event announces an effect that did
 * not start. The aim is picked once and serves both the effect and the statistics. Paying with a
 * consumable is a separate call, which CastingSystem makes before ExecuteAbility. A held cast must
 * still have its CastingComponent here, because the preparation is read from it.
 */
#include "battle/abilities/casting/ability_execution.h"

#include "battle/abilities/aiming/ability_targets.h"
#include "battle/abilities/casting/cooldown_system.h"
#include "battle/abilities/effects/effect_config.h"
#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/attack_statistics.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/inventory_extensions.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/factory/create_effect.h"
#include "battle/foundation/model/i_battle_pass_ability_cast_handler.h"
#include "battle/foundation/model/i_battle_statistics.h"
#include "battle/foundation/replication/consumers_holder.h"
#include "config/abilities/ability_config.h"
#include "config/abilities/card_config.h"
#include "config/abilities/consumable_config.h"
#include "core/logging/debug_logger.h"
#include "engine/base/checked.h"
#include "engine/base/engine_log.h"
#include "engine/ecs/buffer.h"
#include "engine/ecs/world.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component;
using Configs::AbilityConfig;
using Configs::AbilityType;
using Events::Impl::Server::EventClientImportance;
using Events::Impl::Server::EventComponentSystem;
using Inventory::ConsumableSlot;

// The struct of services is copied, but its members are references: the struct may be a temporary,
// while the objects behind it must outlive this one.
AbilityExecution::AbilityExecution(ECS::World& world, const Services& services, bool isInAttackPreparation)
    : _world(world),
      _entities(world.EntityManager()),
      _cooldowns(Lib::Engine::Deref(world.FindSystem<CooldownSystem>())),
      _events(Lib::Engine::Deref(world.FindSystem<EventComponentSystem>())),
      _services(services),
      _isInAttackPreparation(isInAttackPreparation)
{}

void AbilityExecution::ExecuteAbility(Entity caster, Identity identity, const AbilityConfig& ability, AbilityType type,
                                      bool isManualAimOrDirection, std::int32_t abilitySlotNum)
{
    auto subject = identity.CreateSubject(caster);
    auto abilityId = ResourceId<AbilityConfig>::GetId(&ability);
    // Asking for a charge and spending it are one step. It comes before the effect, since a
    // refused cast must leave the battle as it was.
    if (!_cooldowns.TryStartCooldown(caster, abilityId))
        return Lib::Engine::Logging::DebugLogger::LogError("Cooldown for ability " + ability.Name() +
                                                           " was not finished yet!");

    auto aim = GetAimedEntity(caster, ability.CanUseAbilityThroughColliders);
    if (!EmitEffect(subject, ability, aim))
        return;

    // with attack preparation, clients start the cooldown of held abilities themselves when the button is released
    if (!_isInAttackPreparation || !ability.InteractiveCasting)
        _events.FireEvent(Events::Payload::AbilityCooldownEvent{abilityId}, caster, EventClientImportance::Important);

    _entities.Add(caster, Server::Bots::Execution::LastExecutedAbility{abilityId, _world.Time().Elapsed});

    // The execution event is sent for a place, unlike the cooldown event above, which is sent for
    // the caster.
    auto position = _entities.Get<Space::TransformComponent>(caster).Position;
    _events.FireEvent(Events::Payload::AbilityExecutionEvent{.IdentityId = identity.Value,
                                                             .Animation = ability.ExecutionAnimation,
                                                             .Subject = subject,
                                                             .InterruptsRegeneration = ability.InterruptsRegeneration,
                                                             ._ability = abilityId},
                      position, EventClientImportance::NotImportant);

    // The look is fixed as it is at the moment of execution, for the ability's
    // DirectionLockDuration. A caster without a LookDirection gets no lock.
    if (auto* look = _entities.Find<Movement::LookDirection>(caster); look && _isInAttackPreparation)
        _entities.Add(caster, Aiming::VisualDirectionLock{look->Value, ability.DirectionLockDuration});

    EmitAbilityExecutionStatisticsEvent(caster, aim, ability, type, isManualAimOrDirection, abilitySlotNum);
}

// The sources are tried by rank and the first that applies wins: manual aim, a closer secondary
// target, the primary target, a mob's prey. A ManualAim that holds Null ends the search too, so an
// ability aimed by hand at nobody does not jump to an automatic target.
Entity AbilityExecution::GetAimedEntity(Entity caster, bool isAbilityUseThroughColliders) const
{
    // even if it aims at nobody
    if (auto* manual = _entities.Find<Aiming::ManualAim>(caster))
        return manual->Value;

    // The secondary target is considered just for abilities that pass through colliders. It also
    // wins if there is no primary target to compare it with.
    auto* secondary = isAbilityUseThroughColliders ? _entities.Find<Aiming::SecondaryAutoAim>(caster) : nullptr;
    if (secondary && IsSecondaryTargetCloser(_entities, caster, secondary->Value))
        return secondary->Value;

    if (auto* primary = _entities.Find<Aiming::PrimaryAutoAim>(caster))
        return primary->Value;
    if (auto* prey = _entities.Find<Mob::Prey>(caster))
        return prey->Value;
    return Entity::Null;
}

// The result tells ExecuteAbility whether to go on; false means that no effect was created.
bool AbilityExecution::EmitEffect(Subject subject, const AbilityConfig& ability, Entity aim)
{
    auto* effect = ability.Effect.Config();
    if (!effect)
    {
        Lib::Engine::EngineLog::Error("Tried emitting a null effect");
        return false;
    }

    // The aim may be Null here, and is handed on as it is.
    CreateEffect(_entities, _services.Identities,
                 {.EffectConfig = ResourceId<Configs::EffectConfig>::GetId(effect),
                  .InheritTransform = effect->InheritTransform,
                  .Aim = aim,
                  .Caster = subject.Entity,
                  .RootAbility = ResourceId<AbilityConfig>::GetId(&ability),
                  .Subject = subject,
                  .Preparation = GetPreparation(subject.Entity, ability)});
    return true;
}

float AbilityExecution::GetPreparation(Entity caster, const AbilityConfig& ability) const
{
    // only a held cast is still there when it is executed
    auto* casting = _entities.Find<Casting::CastingComponent>(caster);
    // Asking for a positive duration also keeps the division below from dividing by zero.
    if (!casting || !_isInAttackPreparation || !ability.InteractiveCasting || ability.CastingDuration <= 0)
        return 0;
    // The share of time left is turned into the share that has passed: with 0.5 left of a duration
    // of 2, 0.5 / 2 = 0.25 gives a preparation of 0.75. The clamp keeps the result from 0 to 1
    // even if TimeLeft lies outside the duration.
    return 1 - std::clamp(casting->TimeLeft / ability.CastingDuration, 0.0f, 1.0f);
}

std::string_view AbilityExecution::GetAbilitySourceId(Entity caster, const AbilityConfig& ability) const
{
    // Finds the skill card whose ability is this very config; another config with equal values
    // would not match. The text is not copied, so the view lasts as long as the card's data.
    auto* cards = _entities.Find<ECS::Buffer<Inventory::Card>>(caster);
    if (auto skills = cards ? Inventory::CardExtensions::GetSkills(*cards) : std::nullopt)
        for (auto skill : *skills)
            if (auto* card = skill.Config(); card && card->Ability == &ability)
                return card->AnalyticsId;
    return {};
}

void AbilityExecution::EmitAbilityExecutionStatisticsEvent(Entity caster, Entity target, const AbilityConfig& ability,
                                                           AbilityType type, bool isManualAim,
                                                           std::int32_t abilitySlotNum)
{
    // The target can be nobody, or something without health; both numbers are then reported as
    // unknown. If just the maximum is missing, the absolute health is still reported.
    constexpr auto unknown = Server::IBattleStatisticsEmitter::UnknownHealth;
    auto* health = _entities.Find<Stats::Health>(target);
    auto* maximum = _entities.Find<Stats::HealthMax>(target);
    // Both values are converted before the division, so whole numbers keep their fraction: 30 of
    // 120 gives 0.25.
    auto relativeHealth =
        health && maximum ? static_cast<float>(health->Value) / static_cast<float>(maximum->Value) : unknown;

    _services.BattlePass.HandleAbilityCast(caster, ability, type);
    _services.Statistics.AbilityExecuted(_services.StatisticsData.GetActorInfo(caster), ability, isManualAim,
                                         abilitySlotNum, _services.StatisticsData.GetActorInfo(target),
                                         health ? health->Value : unknown, relativeHealth,
                                         GetAbilitySourceId(caster, ability));

    // Counts attacks that were carried out. Attempts are counted in
    // CastingSystem::TryStartCasting, before it is known whether the attack is allowed.
    if (auto* attacks = _entities.Find<Server::Component::AttackStatistics>(caster);
        attacks && type == AbilityType::Attack)
        ++attacks->NumAttacks;
}

// the given one if it still holds such a consumable, else the first that has one; none if nobody can pay
static ConsumableSlot* FindPayingSlot(ECS::Buffer<ConsumableSlot>& slots, const AbilityConfig& ability,
                                      std::int32_t slotNum)
{
    auto gives = [&](const ConsumableSlot& slot) {
        auto* consumable = slot.ConfigId.Resource();
        return consumable && consumable->AbilityConfig == &ability;
    };
    // A number outside the buffer, such as -1, or a slot with something else in it leads to the
    // search below. A slot that gives the ability decides alone, even with a Count of 0.
    if (slotNum >= 0 && slotNum < slots.Count() && gives(slots[slotNum]))
        return slots[slotNum].Count > 0 ? &slots[slotNum] : nullptr;
    auto* found = std::ranges::find_if(slots, [&](auto& slot) { return slot.Count > 0 && gives(slot); });
    // The result points into the buffer, so it has to be used before slots are added or removed.
    return found == slots.end() ? nullptr : found;
}

// Without slots, or without one that can pay, nothing changes and the caller is not told.
void AbilityExecution::HandleConsumableUsed(const AbilityConfig& ability, Entity entity, std::int32_t consumableSlotNum)
{
    auto* slots = _entities.Find<ECS::Buffer<ConsumableSlot>>(entity);
    auto* paying = slots ? FindPayingSlot(*slots, ability, consumableSlotNum) : nullptr;
    if (!paying)
        return;
    // The paying slot has a Count above 0, so this cannot go below 0. The inventory update comes
    // afterwards in order to show the new number.
    --paying->Count;
    _services.Consumers.UpdateInventoryByPlayerEntity(entity);
}

void AbilityExecution::SwitchWeapon(Entity player)
{
    auto* equipped = _entities.Find<Inventory::EquippedItems>(player);
    if (!equipped)
        return;
    equipped->SelectWeapon(!equipped->SelectedPrimaryWeapon);
    _services.Consumers.UpdateInventoryByPlayerEntity(player);
}

}
