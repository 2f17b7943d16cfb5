#include "battle/stats/status/add_status_systems.h"

#include "battle/foundation/components/all_statuses.h"
#include "battle/stats/status/over_time_status_system.h"
#include "battle/stats/status/status_feedback_system.h"
#include "battle/stats/status/status_system.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared
{

void AddStatusSystems(ECS::World& world, Component::IdentityFabric& identityFabric)
{
    using namespace Component::Motion::Status;

    ForEachStatus([&]<class TStatus>() { world.AddSystem<System::StatusSystem<TStatus>>(); });
    ForEachStatus([&]<class TStatus>() { world.AddSystem<System::StatusFeedbackSystem<TStatus>>(identityFabric); });
    world.AddSystem<System::OverTimeStatusSystem<DamageStatus>>();
    world.AddSystem<System::OverTimeStatusSystem<HealStatus>>();
}

}
