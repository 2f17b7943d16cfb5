/*
 * Starts a cast by copying the rules of the ability's config into the component, and works out how
 * long the cast has been running from the time that is left.
 */
#include "battle/foundation/components/casting_components.h"

#include "config/abilities/ability_config.h"
#include "engine/base/checked.h"

namespace Mechanic::Battle::Impl::Shared::Component::Casting
{

// The joystick's direction is not kept, just whether there was one.
CastingComponent::CastingComponent(const Configs::AbilityConfig& ability, Configs::AbilityType abilityType,
                                   std::optional<Vector2> joystick, std::int32_t abilitySlotNum)
    : IsInterruptedByAttack(ability.IsInterruptedByAttack()),
      AllowCancellationByAction(ability.AllowCancellationByAction),
      AllowWalking(ability.AllowWalking()),
      AllowRotating(ability.AllowRotating()),
      AllowInstantConsumables(ability.AllowInstantConsumables),
      AllowInterruptByDistance(ability.AllowInterruptByDistance),
      InterruptDistance(ability.InterruptDistance),
      IsManualAim(joystick.has_value()),
      TimeLeft(ability.CastingDuration),
      RequiresTarget(ability.RequiresTarget()),
      TracksTarget(ability.TracksTarget()),
      AbilitySlotNum(abilitySlotNum),
      _abilityId(ResourceId<Configs::AbilityConfig>::GetId(&ability)),
      _abilityType(abilityType)
{}

// Counts up while TimeLeft counts down: with a CastingDuration of 1.5 and 0.4 left, the cast has
// run for 1.1 seconds.
float CastingComponent::CurrentCastingDuration() const
{
    return Lib::Engine::Deref(_abilityId.Resource()).CastingDuration - TimeLeft;
}

}
