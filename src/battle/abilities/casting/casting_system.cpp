/*
 * Leads a cast from the button to its execution. TryStartCasting checks permission and either
 * executes an instant consumable at once or replaces the running cast with a new CastingComponent,
 * which OnUpdate then advances. FinishCasting handles the release of a held cast and hands it to
 * AbilityExecution while the component still exists. With a joystick the aim is manual and
 * automatic aims are removed; without one, abilities that target enemies request an automatic aim.
 * Mobs use the same path, with a joystick computed from the way to their prey.
 */
#include "battle/abilities/casting/casting_system.h"

#include "battle/abilities/casting/cooldown_system.h"
#include "battle/abilities/effects/combat_rules.h"
#include "battle/abilities/effects/effect_system.h"
#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/attack_statistics.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/model/view_templates.h"
#include "battle/foundation/space/transform_component.h"
#include "config/abilities/ability_config.h"
#include "core/math/vector_extension.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"
#include "engine/loop/clock.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Aiming;
using namespace Component::Movement;
using Component::Identity;
using Component::Casting::CastingComponent;
using Component::Motion::Status::ConcentrationStatus;
using Component::Space::TransformComponent;
using Events::Impl::Server::EventComponentSystem;
using Lib::Engine::Deref;
using Lib::Engine::Mathematics::VectorExtension;
using AbilityId = ResourceId<Configs::AbilityConfig>;

void CastingSystem::OnCreate()
{
    _cooldowns = &Deref(World().FindSystem<CooldownSystem>());
    _effects = &Deref(World().FindSystem<EffectSystem>());
    _events = &Deref(World().FindSystem<EventComponentSystem>());
    // AbilityExecution looks up its systems when it is built, so it is created here and not with
    // the object. No cast may be executed before that.
    _execution.emplace(World(), _services, _isInAttackPreparation);
    _activeCastings = MakeQuery().All<CastingComponent, Identity>();
    _autoAimRequests = MakeQuery().All<AutoAimRequest>();
    _manualDirections = MakeQuery().All<TagManualDirection>();
}

void CastingSystem::OnUpdate()
{
    // these hold for the tick in which they were made
    EntityManager().Remove<AutoAimRequest>(_autoAimRequests);
    // ManualAttackInterruptSystem takes the missing tag as the end of a manual attack.
    EntityManager().Remove<TagManualDirection>(_manualDirections);

    _activeCastings.ForEach([&](Entity caster, CastingComponent& casting, Identity& identity) {
        UpdateActiveCastings(caster, identity, casting);
    });
}

// True means that a cast was started or handed over for execution. A given joystick, even one at
// zero, makes the cast manual.
bool CastingSystem::TryStartCasting(Entity caster, const Configs::AbilityConfig* ability, AbilityType abilityType,
                                    std::optional<Vector2> joystick, std::int32_t abilitySlotNum)
{
    if (!ability)
        return false;

    auto& entities = EntityManager();
    bool isAttack = abilityType == AbilityType::Attack;
    // Counted before any check, so attempts that are refused count as well, among them the
    // repeated ones of automatic attacks.
    if (auto* statistics = entities.Find<Server::Component::AttackStatistics>(caster); isAttack && statistics)
        ++statistics->NumAttackAttempts;

    // who attacks by hand turns at once, even if he cannot attack yet
    auto& permissions = entities.Get<ActionPermissions>(caster);
    if (isAttack && joystick && permissions.AllowManualRotate)
        Look(caster, *joystick);

    if (!CanCast(caster, ability, abilityType))
    {
        // A refused manual attack still ends the automatic one, which could otherwise go on
        // against the player's own direction.
        if (isAttack && joystick)
            entities.Remove<AutoAttack>(caster);
        return false;
    }

    // Instant consumables and power-ups leave the running cast, its aim and automatic attacks
    // alone. Power-ups need no permission for instant casts and take nothing from a consumable
    // slot.
    if (IsInstantConsumable(*ability, abilityType) &&
        (abilityType == AbilityType::PowerUp || permissions.AllowInstantConsumableCast))
    {
        if (abilityType == AbilityType::Consumable)
            HandleConsumableUsed(*ability, caster, abilitySlotNum);
        ExecuteAbility(caster, entities.Get<Identity>(caster), *ability, abilityType, joystick.has_value(),
                       abilitySlotNum);
        return true;
    }

    // From here on the new cast replaces the old one, whose component and manual aim must be gone
    // before new ones are set.
    CancelCastingByAction(caster);
    // The automatic attack is paused, not forgotten; AutoAttackResumeSystem restores it after the
    // cast. The tag is added just if there was an attack to pause.
    if (!isAttack && entities.Remove<AutoAttack>(caster))
        entities.Add<AutoAttackPauseTag>(caster);

    // CastingInterruptSystem and AutoAttackResumeSystem compare the target's distance with these
    // radii, which belong to the ability cast last.
    entities.Set(caster, AbilityAimingRadius{ability->AutoAimRadius(), ability->ForgetOffendedTargetRadius()});
    if (joystick)
    {
        UpdateManualAim(caster, *ability, joystick);
        Look(caster, *joystick);
        // an ability that is executed at once flies this way too
        entities.Get<TransformComponent>(caster).Face(entities, *joystick);
        // Marks the attack as manual, and the automatic attack and aims are removed so that they
        // do not compete with it.
        entities.Add(caster, ManualAttack(AbilityId::GetId(ability), abilityType));
        entities.Remove<AutoAttack>(caster);
        entities.Remove<PrimaryAutoAim>(caster);
        entities.Remove<SecondaryAutoAim>(caster);
    }
    else if (ability->TargetsEnemy)
    {
        entities.Add(caster, AutoAimRequest{false, abilityType});
        LookAtTarget(caster);
    }

    auto& casting = entities.Add(caster, CastingComponent(*ability, abilityType, joystick, abilitySlotNum));
    permissions.ApplyRestrictions(casting);
    return true;
}

void CastingSystem::AimHeldCast(Entity caster, const Configs::AbilityConfig& ability, Vector2 joystick)
{
    auto& entities = EntityManager();
    auto* casting = entities.Find<CastingComponent>(caster);
    // Input for another ability, or after the cast has ended, is ignored, as is input while the
    // caster may not turn.
    if (!casting || casting->AbilityId() != AbilityId::GetId(&ability) ||
        !entities.Get<ActionPermissions>(caster).AllowManualRotate)
        return;

    // what he has aimed at before would turn him again, or the dash that he begins in the same tick
    entities.Remove<ManualCastingDirection>(caster);
    entities.Remove<AutoAimRequest>(caster);
    entities.Remove<PrimaryAutoAim>(caster);
    entities.Remove<SecondaryAutoAim>(caster);

    // with the length 1, since clients get it with two decimals and a slight push points as well
    const auto direction = VectorExtension::NormalizeSafely(joystick, entities.Get<LookDirection>(caster).Value);
    // A push of (0.03, 0.04) has the length 0.05 and arrives here as (0.6, 0.8).
    Look(caster, direction);
    entities.Get<TransformComponent>(caster).Face(entities, direction);
}

// The current and the desired direction are set together, so the caster does not turn back towards
// an older wish.
void CastingSystem::Look(Entity caster, Vector2 direction)
{
    EntityManager().Set(caster, LookDirection{direction});
    EntityManager().Set(caster, DesiredLookDirection{direction});
}

// The tick's end would be too late for a short tap, which is executed at once.
void CastingSystem::LookAtTarget(Entity caster)
{
    auto& entities = EntityManager();
    auto* aim = entities.Find<PrimaryAutoAim>(caster);
    auto* candidate = entities.Find<AutoAimPrimaryCandidateHolder>(caster);
    // A confirmed aim comes before the candidate. With neither, or with a target that has no
    // transform, the caster keeps his direction.
    auto* target = entities.Find<TransformComponent>(aim ? aim->Value : candidate ? candidate->Target : Entity::Null);
    if (!target)
        return;
    auto& transform = entities.Get<TransformComponent>(caster);
    const Vector2 way = target->Position - transform.Position;
    // A caster who stands on his target has no direction to turn to.
    if (VectorExtension::IsApproximatelyZero(way))
        return;
    Look(caster, way);
    transform.Face(entities, way);
}

// Ends what the caster is doing in favour of a new action, including concentration. It may be
// called without a running cast.
void CastingSystem::CancelCastingByAction(Entity caster)
{
    auto& entities = EntityManager();
    if (auto* casting = entities.Find<CastingComponent>(caster))
        InterruptCasting(caster, *casting);
    RemoveCasting(caster);
    // an interrupted cast leaves its aim behind
    RemoveManualAim(caster);

    // The status outlives its effect until the end of the tick.
    if (auto* concentration = entities.Find<ConcentrationStatus>(caster);
        concentration && entities.Exists(concentration->Effect))
        _effects->InterruptConcentration(_effects->CreateEffectContext(*this, concentration->Effect));
}

// Shows the interruption but leaves the component in place; removing it is up to the caller.
// Abilities without such an effect show nothing.
void CastingSystem::InterruptCasting(Entity caster, const CastingComponent& casting)
{
    auto& look = Deref(casting.AbilityId().Resource()).CastingVfx;
    if (auto* vfx = look.InterruptedVFx.Get())
        EmitVFx(EntityManager(), caster, *vfx, look.InterruptedVfxAttachPlace);
}

void CastingSystem::FinishCasting(Entity caster, const Configs::AbilityConfig& ability,
                                  AbilityActionEventEnum abilityEvent, std::optional<Vector2> joystick)
{
    auto id = AbilityId::GetId(&ability);
    auto* active = EntityManager().Find<CastingComponent>(caster);
    if (!active)
    {
        // clients that predicted the cast show its cooldown since the release
        if (abilityEvent == AbilityActionEventEnum::Released && _isInAttackPreparation && ability.InteractiveCasting)
            _events->FireEvent(Events::Payload::AbilityCooldownUndoEvent{id}, caster,
                               Events::Impl::Server::EventClientImportance::Important);
        return;
    }
    // A release that belongs to another ability must not end the present cast.
    if (active->AbilityId() != id)
        return;

    // A copy, because executing the ability adds components to the caster and the pointer may not
    // survive that.
    auto casting = *active;
    // The last joystick position has to be applied before the execution, which picks its target
    // from the manual aim.
    UpdateManualAim(caster, ability, joystick);
    ExecuteAbility(caster, EntityManager().Get<Identity>(caster), ability, casting.AbilityType(), casting.IsManualAim,
                   casting.AbilitySlotNum);
    // The component is removed after the execution, since AbilityExecution reads from its TimeLeft
    // how long the cast was held.
    RemoveCasting(caster);
    RemoveManualAim(caster);
}

// The way to the prey is scaled by the aiming radius: with a radius of 10, a prey at (5, 0) gives
// the joystick (0.5, 0). Without a radius the way is used as it is, which also avoids a division
// by zero. A mob that stands on its prey passes no joystick and so casts with automatic aim.
bool CastingSystem::TryMobCast(Entity mob, const Configs::AbilityConfig& ability, Vector2 toPrey)
{
    std::optional<Vector2> joystick;
    if (!VectorExtension::IsApproximatelyZero(toPrey))
        // the one that aims at the prey, or at the farthest point towards it
        joystick = ability.AutoAimRadius() > 0 ? toPrey / ability.AutoAimRadius() : toPrey;

    bool isCast = TryStartCasting(mob, &ability, AbilityType::Skill, joystick, NoSlot);
    // Set after the attempt, because a successful one writes the joystick here. A refused cast
    // still lets the mob turn to its prey.
    EntityManager().Set(mob, DesiredLookDirection{toPrey});
    return isCast;
}

// A release reports true whether or not there was a cast to finish. A press starts a cast if the
// mob has none, and other events give false.
bool CastingSystem::InteractiveMobCastUpdate(Entity mob, const Configs::AbilityConfig& ability, Vector2 toPrey,
                                             AbilityActionEventEnum abilityEvent)
{
    if (abilityEvent == AbilityActionEventEnum::Released)
    {
        FinishCasting(mob, ability, abilityEvent, std::nullopt);
        return true;
    }
    bool isFree = !EntityManager().Has<CastingComponent>(mob);
    return abilityEvent == AbilityActionEventEnum::Pressed && isFree && TryMobCast(mob, ability, toPrey);
}

float CastingSystem::DeltaTime() const { return static_cast<float>(Lib::Engine::Clock::FixedStep()); }

void CastingSystem::ExecuteAbility(Entity caster, Identity identity, const Configs::AbilityConfig& ability,
                                   AbilityType abilityType, bool isManualAimOrDirection, std::int32_t abilitySlotNum)
{
    _execution->ExecuteAbility(caster, identity, ability, abilityType, isManualAimOrDirection, abilitySlotNum);
}

void CastingSystem::HandleConsumableUsed(const Configs::AbilityConfig& ability, Entity caster,
                                         std::int32_t consumableSlotNum)
{
    _execution->HandleConsumableUsed(ability, caster, consumableSlotNum);
}

bool CastingSystem::HasUnusedCooldownCharges(Entity caster, const Configs::AbilityConfig& ability)
{
    return _cooldowns->HasUnusedCooldownCharges(caster, AbilityId::GetId(&ability));
}

}
