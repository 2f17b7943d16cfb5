#pragma once

#include "battle/abilities/casting/a_casting_system.h"
#include "battle/abilities/casting/action_ability.h"
#include "client/battle/identities/identity_proxy.h"
#include "client/battle/prediction/replay_commands_history_system.h"

namespace Mechanic::Battle::Impl::Client::System
{

class ReplayEventComponentSystem;
class ReplayMovementSystem;

// Predicts the held casts of the own fighter. It knows no cooldowns: the buttons do. A released cast stays until the
// server's state ends it.
class ReplayCastingSystem final : public Shared::System::ACastingSystem
{
public:
    using AbilityConfig = Shared::Configs::AbilityConfig;

    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ReplaySystemGroup>().After<ReplayCommandsHistorySystem>().Before<ReplayMovementSystem>();
    }

    ReplayCastingSystem(ReplayCommandsHistorySystem& history, ReplayEventComponentSystem& events,
                        const IdentityMap& identities)
        : _history(history),
          _events(events),
          _identityMap(identities)
    {}

    // By the inventory that the server has sent; none before that.
    static Shared::ActionAbility TryGetAbility(Inventory::Model::AbilityActionEnum action);

    bool TryStartCasting(Entity caster, const AbilityConfig* ability, AbilityType abilityType,
                         std::optional<Vector2> joystick, std::int32_t abilitySlotNum) override;

protected:
    void OnCreate() override;
    void OnUpdate() override;

    bool IsInAttackPreparation() const override { return true; }
    float DeltaTime() const override;
    void ExecuteAbility(Entity caster, Shared::Component::Identity identity, const AbilityConfig& ability,
                        AbilityType abilityType, bool isManualAimOrDirection, std::int32_t abilitySlotNum) override;
    void HandleConsumableUsed(const AbilityConfig&, Entity, std::int32_t) override {}
    void FinishCasting(Entity caster, const AbilityConfig& ability, AbilityActionEventEnum abilityEvent,
                       std::optional<Vector2> joystick) override;
    bool HasUnusedCooldownCharges(Entity, const AbilityConfig&) override { return true; }

private:
    void Apply(Entity fighter, const Shared::Component::Commands::AbilityEvent& fired);

    ReplayCommandsHistorySystem& _history;
    ReplayEventComponentSystem& _events;
    const IdentityMap& _identityMap;
    // The cast is over, though it is still there. Its idle button must not execute it again in each tick.
    bool _isCastReleased = false;
};

}
