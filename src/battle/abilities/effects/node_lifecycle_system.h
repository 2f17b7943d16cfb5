/*
 * Declares the system that ends nodes by their timers, and its place in the tick.
 */
#pragma once

#include "battle/foundation/world/system_groups.h"

namespace Mechanic::Battle::Impl::Shared::System
{

class DeactivationTimerSystem;
class EffectSystem;

// Finishes the nodes whose time has run out.
class NodeLifecycleSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        // It tests the timers before DeactivationTimerSystem has its turn in this tick, and nodes
        // end before the status systems run.
        runs.In<EffectSystemGroup>().After<LifecycleSystem>().Before<DeactivationTimerSystem, StatusSystemGroup>();
    }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _activeNodes;
    EffectSystem* _effectSystem = nullptr;
};

}
