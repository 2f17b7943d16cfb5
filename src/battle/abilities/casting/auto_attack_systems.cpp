/*
 * Decides in each tick who attacks without a button being pressed. ManualAttackInterruptSystem
 * removes finished or stunned manual attacks and passes fighters on to OffendedTargetsSystem.
 * AutoAttackResumeSystem turns the pause tags, which other casting systems leave behind, back into
 * AutoAttack and then asks CastingSystem to start a cast for each attacker that has a target.
 */
#include "battle/abilities/casting/auto_attack_systems.h"

#include "battle/abilities/aiming/ability_targets.h"
#include "battle/abilities/aiming/offended_targets_system.h"
#include "battle/abilities/casting/casting_system.h"
#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/space/transform_component.h"
#include "config/abilities/ability_config.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using namespace Component::Aiming;
using namespace Component::Motion::Status;
using Component::Casting::CastingComponent;
using Component::Inventory::EquippedItems;
using Component::Stats::TagAlive;

void ManualAttackInterruptSystem::OnCreate()
{
    _offendedTargets = &Lib::Engine::Deref(World().FindSystem<OffendedTargetsSystem>());
    // CastingSystem removes TagManualDirection in each update, so a manual attack counts as
    // finished once the tag has not been set again.
    _finished = MakeQuery().All<ManualAttack>().None<TagManualDirection>();
    _stunned = MakeQuery().All<ManualAttack, StunStatus>();
}

void ManualAttackInterruptSystem::OnUpdate()
{
    _finished.ForEach([&](Entity fighter, ManualAttack& attack) {
        // The type is read before the component is removed, since the reference is not valid
        // afterwards.
        bool isAttack = attack.AbilityType == Configs::AbilityType::Attack;
        EntityManager().Remove<ManualAttack>(fighter);
        if (isAttack)
            _offendedTargets->StartAutoAttackAtOffendedTargetIfAny(fighter, true);
        else
            _offendedTargets->ClearOffendedTargets(fighter);
    });
    // Stunned fighters whose attack was not finished above lose it without a change to their
    // offended targets.
    EntityManager().Remove<ManualAttack>(_stunned);
}

void AutoAttackResumeSystem::OnCreate()
{
    _casting = &Lib::Engine::Deref(World().FindSystem<CastingSystem>());
    _paused = MakeQuery()
                  .All<AutoAttackPauseTag, TagAlive, EquippedItems>()
                  .None<CastingComponent, ConcentrationStatus, StunStatus, InvisibilityStatus>();
    // This pause needs a target and a radius in addition, because its end depends on the distance
    // between them.
    _pausedByRadius = MakeQuery()
                          .All<AutoAttackPauseByRadiusTag, TagAlive, EquippedItems, PrimaryAutoAim, AbilityAimingRadius,
                               Component::Space::TransformComponent>()
                          .None<CastingComponent, ConcentrationStatus, StunStatus, InvisibilityStatus>();
    _attacking = MakeQuery().All<AutoAttack, EquippedItems, PrimaryAutoAim>();
}

void AutoAttackResumeSystem::OnUpdate()
{
    using AbilityId = ResourceId<Configs::AbilityConfig>;

    auto& entities = EntityManager();
    _paused.ForEach([&](Entity fighter, EquippedItems& items) {
        entities.Remove<AutoAttackPauseTag>(fighter);
        entities.Add(fighter, AutoAttack{AbilityId::GetId(items.ActiveWeaponAbility())});
    });
    _pausedByRadius.ForEach(
        [&](Entity fighter, EquippedItems& items, PrimaryAutoAim& aim, AbilityAimingRadius& ability) {
            // The edge of the radius counts as inside: with a radius of 5, a distance of 5 resumes
            // the attack and 5.1 does not. Without a known distance the pause goes on.
            auto distance = DistanceToEdge(entities, fighter, aim.Value);
            if (!distance || *distance > ability.AimingRadius)
                return;
            entities.Remove<AutoAttackPauseByRadiusTag>(fighter);
            entities.Add(fighter, AutoAttack{AbilityId::GetId(items.ActiveWeaponAbility())});
        });

    // A refused start is tried again in the next tick.
    _attacking.ForEach([&](Entity fighter, AutoAttack& attack, EquippedItems& items) {
        // The weapon's ability is read anew in each tick, so a switch of weapons takes effect with
        // the next cast. A missing ability is refused by TryStartCasting.
        auto* ability = items.ActiveWeaponAbility();
        attack.AbilityId = AbilityId::GetId(ability);
        _casting->TryStartCasting(fighter, ability, Configs::AbilityType::Attack, std::nullopt, CastingSystem::NoSlot);
    });
}

}
