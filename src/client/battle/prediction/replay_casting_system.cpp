/*
 * Replays held casts for one command of the history. Each step takes the first command not
 * simulated yet, passes its held abilities to the shared casting logic, then advances the cast
 * that is under way. That logic calls back into the overrides here, which add the casting
 * component and turn an execution into a client-side event. The movement system runs later in the
 * same step and marks the command as simulated, so both work on the same one.
 */
#include "client/battle/prediction/replay_casting_system.h"

#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "client/battle/facade/battle_facade.h"
#include "client/battle/facade/battle_inventory_scope.h"
#include "client/battle/prediction/predicted_fighter.h"
#include "client/battle/prediction/replay_event_systems.h"
#include "config/abilities/ability_config.h"
#include "engine/loop/clock.h"

namespace Mechanic::Battle::Impl::Client::System
{

using namespace Shared::Component::Aiming;
using namespace Shared::Component::Movement;
using Shared::ActionAbility;
using Shared::Component::Identity;
using Shared::Component::Casting::CastingComponent;
using AbilityId = ResourceId<Shared::Configs::AbilityConfig>;

// The result has no Config until the facade, its inventory scope and the inventory data are all
// there, and Apply then ignores the event. Missing cards do not prevent the lookup, as a default
// set stands in for them.
ActionAbility ReplayCastingSystem::TryGetAbility(Inventory::Model::AbilityActionEnum action)
{
    using namespace App::Client::Battle;
    auto* facade = BattleFacade::Find();
    auto* scope = facade ? facade->GetScope<State::BattleInventoryState>() : nullptr;
    if (!scope || !scope->State().BattleInventoryData)
        return {};

    auto& inventory = *scope->State().BattleInventoryData;
    return ActionAbility::Find(action, inventory.EquippedItems.ActiveWeaponConfig(),
                               inventory.Cards ? *inventory.Cards : ActionAbility::Cards());
}

void ReplayCastingSystem::OnCreate() { RequireSingleton<Shared::Component::Snapshot::TagMainPlayer>(); }

void ReplayCastingSystem::OnUpdate()
{
    auto& entities = EntityManager();
    auto fighter = FindPredictedFighter(entities, _identityMap);
    auto* entry = _history.TryGetFirstSnapshotToSimulate();
    if (fighter == Entity::Null || !entry)
        return;
    // Without the permission the whole command is skipped for casting, its fired abilities
    // included, and a running cast is cancelled.
    if (!entities.Get<ActionPermissions>(fighter).AllowUpdateCast)
        return CancelCasting(fighter);

    for (auto& fired : entry->Snapshot.FiredAbilities)
        Apply(fighter, fired);

    // Looked up only after the events, since they may have started a cast in this very step.
    auto* casting = entities.Find<CastingComponent>(fighter);
    auto* ability = casting ? casting->AbilityId().Resource() : nullptr;
    if (ability && ability->InteractiveCasting)
        UpdateActiveCastings(fighter, entities.Get<Identity>(fighter), *casting);
}

void ReplayCastingSystem::Apply(Entity fighter, const Shared::Component::Commands::AbilityEvent& fired)
{
    auto ability = TryGetAbility(fired.AbilityAction);
    if (!ability.Config || !ability.Config->InteractiveCasting)
        return;

    // Cleared before the update, so that a flag left from an earlier cast cannot stop the new one
    // from executing on an idle button.
    if (fired.Event == AbilityActionEventEnum::Pressed)
        _isCastReleased = false;
    InteractiveCastUpdate(fighter, *ability.Config, ability.Type, fired.Direction, ability.SlotNum, fired.Event);
}

bool ReplayCastingSystem::TryStartCasting(Entity caster, const AbilityConfig* ability, AbilityType abilityType,
                                          std::optional<Vector2> joystick, std::int32_t abilitySlotNum)
{
    if (ability)
        EntityManager().Add(caster, CastingComponent(*ability, abilityType, joystick, abilitySlotNum));
    return ability != nullptr;
}

// A re-simulation runs in a group with the frame's time.
float ReplayCastingSystem::DeltaTime() const { return float(Lib::Engine::Clock::FixedStep()); }

void ReplayCastingSystem::ExecuteAbility(Entity caster, Identity identity, const AbilityConfig& ability, AbilityType,
                                         bool, std::int32_t)
{
    const Events::Payload::AbilityExecutionEvent event{.IdentityId = identity.Value,
                                                       .Animation = ability.ExecutionAnimation,
                                                       .Subject = identity.CreateSubject(caster),
                                                       .InterruptsRegeneration = ability.InterruptsRegeneration,
                                                       ._ability = AbilityId::GetId(&ability)};
    _events.FireEvent(event, Events::Impl::Server::EventClientImportance::NotImportant);
}

void ReplayCastingSystem::FinishCasting(Entity caster, const AbilityConfig& ability,
                                        AbilityActionEventEnum abilityEvent, std::optional<Vector2>)
{
    auto& entities = EntityManager();
    auto* casting = entities.Find<CastingComponent>(caster);
    // The casting component may be gone or belong to another ability by now; such a finish is
    // dropped before the flag changes.
    if (!casting || casting->AbilityId() != AbilityId::GetId(&ability))
        return;
    // The exchange sets the flag in either case and yields the old value. The first Inactive finds
    // false and executes, the second finds true and returns; a finish with another event executes
    // even when the flag is set.
    if (std::exchange(_isCastReleased, true) && abilityEvent == AbilityActionEventEnum::Inactive)
        return;

    entities.Remove<AutoAimRequest>(caster);
    ExecuteAbility(caster, entities.Get<Identity>(caster), ability, casting->AbilityType(), casting->IsManualAim,
                   casting->AbilitySlotNum);
    // A lock that is there already stays, so a repeated execution neither replaces the locked
    // direction nor restarts its duration.
    if (auto* look = entities.Find<LookDirection>(caster); look && !entities.Has<VisualDirectionLock>(caster))
        entities.Add(caster, VisualDirectionLock{look->Value, ability.DirectionLockDuration});
}

}
