#pragma once

#include "battle/foundation/world/system_groups.h"
#include "battle/match/healing/auto_heal_components.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system_schedule.h"

#include <optional>

namespace Mechanic::Battle::Impl::Shared::System
{

class DeathTriggerSystem;
class PlayerAutoHealSystem;

// The whole wait of a fighter's class; none if it doesn't heal by itself.
std::optional<Server::Component::AutoHeal::AutoHealCooldownTimer> AutoHealDelayOf(const ECS::EntityManager& entities,
                                                                                  Entity fighter);

// Lets fighters heal who have been out of combat for a while. Damage and most abilities start the wait anew.
class AutoHealTriggerSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<TriggerSystemGroup>().Before<PlayerAutoHealSystem>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void Interrupt(Entity fighter);

    ECS::Query _waiting;
    ECS::Query _damages;
    ECS::Query _executions;
};

// Heals them in steps, at the rate of their class.
class PlayerAutoHealSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<TriggerSystemGroup>().Before<DeathTriggerSystem>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _healing;
};

}
