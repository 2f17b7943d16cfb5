#pragma once

#include "battle/foundation/battle_types.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/model/ability_action.h"
#include "config/abilities/ability_type.h"
#include "config/forward.h"
#include "engine/ecs/system.h"

#include <cstdint>
#include <optional>

namespace Mechanic::Battle::Impl::Shared::Component::Casting
{

struct CastingComponent;

}

namespace Mechanic::Battle::Impl::Shared::System
{

// Who may start an ability, how long he casts it, and when it acts: the rules that the battle server and the client's
// prediction share.
//
// - A CastingComponent on the fighter is his cast. It ends by execution, by cancelling or by an interruption.
// - With attack preparation, a cast of an interactive ability is held: it lasts as long as the button is pressed, and
//   is executed when that is released. Other casts are executed when their time is over.
// - A direction is that of the joystick, with length 1 at its rim. Without one the fighter doesn't aim by hand.
// - Changes take effect at once: a cast restricts what the next event of the same tick may do.
class ACastingSystem : public ECS::System
{
public:
    using AbilityType = Configs::AbilityType;
    using AbilityActionEventEnum = Mechanic::Inventory::Model::AbilityActionEventEnum;

    // the slot of an ability that comes from none
    static constexpr std::int32_t NoSlot = -1;

    // One event of the button of an interactive ability.
    void InteractiveCastUpdate(Entity caster, const Configs::AbilityConfig& ability, AbilityType abilityType,
                               std::optional<Vector2> joystick, std::int32_t abilitySlotNum,
                               AbilityActionEventEnum abilityEvent);

    // The slower gameplay knows no rolls.
    static bool IsForbiddenManeuver(Lib::Engine::ECS::EntityManager& entities, const Configs::AbilityConfig& ability);

    // Changes nothing. Nobody can cast no ability.
    bool CanCast(Entity caster, const Configs::AbilityConfig* ability, AbilityType abilityType);

    // False when it is refused; no ability is refused.
    virtual bool TryStartCasting(Entity caster, const Configs::AbilityConfig* ability, AbilityType abilityType,
                                 std::optional<Vector2> joystick, std::int32_t abilitySlotNum) = 0;

    // Ends the cast without execution, with all that was aimed and intended for it.
    void CancelCasting(Entity caster);
    // Ends only the cast.
    void RemoveCasting(Entity caster);

    // What is used up at once, also during another cast.
    static bool IsInstantConsumable(const Configs::AbilityConfig& ability, AbilityType abilityType);

protected:
    virtual bool IsInAttackPreparation() const = 0;
    // seconds by which an update shortens each cast
    virtual float DeltaTime() const = 0;
    virtual void ExecuteAbility(Entity caster, Component::Identity identity, const Configs::AbilityConfig& ability,
                                AbilityType abilityType, bool isManualAimOrDirection, std::int32_t abilitySlotNum) = 0;
    virtual void HandleConsumableUsed(const Configs::AbilityConfig& ability, Entity caster,
                                      std::int32_t consumableSlotNum) = 0;
    // Executes the cast if it is one of this ability.
    virtual void FinishCasting(Entity caster, const Configs::AbilityConfig& ability,
                               AbilityActionEventEnum abilityEvent, std::optional<Vector2> joystick) = 0;
    virtual bool HasUnusedCooldownCharges(Entity caster, const Configs::AbilityConfig& ability) = 0;

    // One update of one cast.
    void UpdateActiveCastings(Entity caster, Component::Identity identity,
                              Component::Casting::CastingComponent& casting);

    // Places the point that the fighter aims at, for abilities that are aimed at one.
    void UpdateManualAim(Entity caster, const Configs::AbilityConfig& ability, std::optional<Vector2> joystick);
    void ForceLookDirection(Entity caster, std::optional<Vector2> joystick, const Configs::AbilityConfig& ability,
                            AbilityType abilityType);
    // It lives as long as somebody refers to it.
    Entity SpawnManualTarget(Vector2 position);

    void RemoveManualAim(Entity caster);
};

}
