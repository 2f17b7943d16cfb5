#pragma once

#include "battle/foundation/world/system_groups.h"

namespace Mechanic::Battle::Impl::Shared::System
{

class SleepSystem;

// Marks who has been dead for more than five seconds of real time: others no longer see through his eyes, and nothing
// wakes up for him.
class LongDeadSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::SimulationSystemGroup>().Before<VisibilitySystemGroup, SleepSystem>();
    }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _recentlyDead;
    ECS::Query _resurrected;
};

}
