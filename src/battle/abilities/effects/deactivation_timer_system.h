#pragma once

#include "battle/foundation/world/system_groups.h"

namespace Mechanic::Battle::Impl::Shared::System
{

class NodeLifecycleSystem;

// Lets the entities of nodes run for their time: enables those that were asked to start, counts down, and disables them
// again. A node that is started in some tick counts from the next one.
class DeactivationTimerSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<EffectSystemGroup>().After<LifecycleSystem, NodeLifecycleSystem>().Before<StatusSystemGroup>();
    }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void ActivateTimers();

    ECS::Query _freshlyActivatedTimers;
    ECS::Query _activateTimerRequests;
    ECS::Query _activeTimers;
};

}
