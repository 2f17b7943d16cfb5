/*
 * Runs a visitor once for each of a fixed list of types, first the single statuses and then one
 * ModifierStatus per listed stat. The visitor gets a type and no object. A status missing from
 * both lists is passed over silently.
 */
#pragma once

#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/status_components.h"

namespace Mechanic::Battle::Impl::Shared::Component::Motion::Status
{

// Calls visit.operator()<TStatus>() for each type of status.
template <class Visit>
void ForEachStatus(Visit&& visit)
{
    // The comma fold makes the calls one after another, in the order of the list.
    auto visitAll = [&]<class... TStatus>() { (visit.template operator()<TStatus>(), ...); };
    visitAll.template
    operator()<ConcentrationStatus, CustomShaderStatus, DamageStatus, DodgeStatus, HealStatus,
               ImmuneToSpecialDamageStatus, ImmuneToStatusesStatus, ImmuneToWeaponDamageStatus, InvisibilityStatus,
               InvisibleInBushesStatus, ReturnDamageStatus, SilenceStatus, StunStatus>();

    using namespace Stats;
    auto visitModifiers = [&]<class... TStat>() { (visit.template operator()<ModifierStatus<TStat>>(), ...); };
    visitModifiers.template
    operator()<Attack, AttackWeapon, CriticalAmount, CriticalChance, Defence, DefenceSkills, DefenceWeapon, HealthMax,
               Leech, Mastery, Resistance, Soak, SpeedMax, VisibilityRadius, VisionRadius, Vulnerability>();
}

}
