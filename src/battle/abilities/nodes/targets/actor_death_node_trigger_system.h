#pragma once

#include "battle/foundation/world/system_groups.h"

namespace Mechanic::Battle::Impl::Shared::System
{

class EffectSystem;

// Tells effects that an actor has died: those that wait for it, and the one that has summoned it.
class ActorDeathNodeTriggerSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::SimulationSystemGroup>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void HandleDeath(Entity dead);
    void ForgetTheLost();

    ECS::Query _deaths;
    ECS::Query _actorDeathNodes;
    EffectSystem* _effectSystem = nullptr;
};

}
