#pragma once

#include "battle/abilities/casting/a_casting_system.h"
#include "battle/abilities/casting/ability_execution.h"
#include "battle/foundation/world/system_groups.h"

namespace Mechanic::Battle::Impl::Shared::System
{

class CooldownSystem;
class EffectSystem;

// Casting on the server: players, bots and monsters start their abilities here, and whoever has finished a cast gets
// its effect.
class CastingSystem final : public ACastingSystem
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<EffectSystemGroup>().Before<EffectSystem>(); }

    CastingSystem(const AbilityExecution::Services& services, bool isInAttackPreparation)
        : _services(services),
          _isInAttackPreparation(isInAttackPreparation)
    {}

    bool TryStartCasting(Entity caster, const Configs::AbilityConfig* ability, AbilityType abilityType,
                         std::optional<Vector2> joystick, std::int32_t abilitySlotNum) override;

    // Turns him at once, if he holds this ability: a flick of the stick may be over before a tick has turned him.
    void AimHeldCast(Entity caster, const Configs::AbilityConfig& ability, Vector2 joystick);

    // For monsters, which aim at their prey. False when nothing was started or released.
    bool InteractiveMobCastUpdate(Entity mob, const Configs::AbilityConfig& ability, Vector2 toPrey,
                                  AbilityActionEventEnum abilityEvent);
    bool TryMobCast(Entity mob, const Configs::AbilityConfig& ability, Vector2 toPrey);

    // Shows that the cast doesn't end as it should. The cast stays.
    void InterruptCasting(Entity caster, const Component::Casting::CastingComponent& casting);

    void SwitchWeapon(Entity player) { _execution->SwitchWeapon(player); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

    bool IsInAttackPreparation() const override { return _isInAttackPreparation; }
    float DeltaTime() const override;
    void ExecuteAbility(Entity caster, Component::Identity identity, const Configs::AbilityConfig& ability,
                        AbilityType abilityType, bool isManualAimOrDirection, std::int32_t abilitySlotNum) override;
    void HandleConsumableUsed(const Configs::AbilityConfig& ability, Entity caster,
                              std::int32_t consumableSlotNum) override;
    void FinishCasting(Entity caster, const Configs::AbilityConfig& ability, AbilityActionEventEnum abilityEvent,
                       std::optional<Vector2> joystick) override;
    bool HasUnusedCooldownCharges(Entity caster, const Configs::AbilityConfig& ability) override;

private:
    void CancelCastingByAction(Entity caster);
    void Look(Entity caster, Vector2 direction);
    void LookAtTarget(Entity caster);

    const AbilityExecution::Services _services;
    const bool _isInAttackPreparation;
    // made with the world
    std::optional<AbilityExecution> _execution;
    CooldownSystem* _cooldowns = nullptr;
    EffectSystem* _effects = nullptr;
    Events::Impl::Server::EventComponentSystem* _events = nullptr;
    ECS::Query _activeCastings;
    ECS::Query _autoAimRequests;
    ECS::Query _manualDirections;
};

}
