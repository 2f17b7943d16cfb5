#pragma once

#include "battle/foundation/world/system_groups.h"

namespace Mechanic::Battle::Impl::Shared::System
{

// Monsters notice an enemy, decide what to do about him, and cast.
class MobSystemGroup final : public ECS::SystemGroup
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::SimulationSystemGroup>().After<SpatialBucketSystem>();
    }
};

}
