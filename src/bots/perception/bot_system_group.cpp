/*
 * Settles what counts as a thinking bot, when the bots' systems run within a tick, and which bots
 * have their turn. The group runs after the spatial buckets, which its systems search. The slicing
 * runs before the systems that ask it, so its counter has already moved on and stays the same for
 * all of them.
 */
#include "bots/perception/bot_system_group.h"

#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/space/transform_component.h"

namespace Mechanic::Battle::Impl::Server::Bots::BotSystemsSharedData
{

ECS::QueryBuilder BOT_COMPONENTS(ECS::QueryBuilder query)
{
    using namespace Shared::Component;
    return query.All<Server::Component::BotIdComponent, Server::Component::BotPresetComponent, Stats::TagAlive,
                     Identity, Space::TransformComponent>();
}

}

namespace Mechanic::Battle::Impl::Shared::System
{

class AutoNavigationGroup;
class BotBlackboardSystem;
class BotGoalsSystem;
class BotPlannerSystem;
class BotWorldStateSystem;

void BotSystemGroup::Declare(ECS::SystemSchedule& runs)
{
    runs.In<ECS::SimulationSystemGroup>().After<SpatialBucketSystem>().Before<AutoNavigationGroup>();
}

void BotSystemTimeSlicing::Declare(ECS::SystemSchedule& runs)
{
    runs.In<BotSystemGroup>().Before<BotGoalsSystem, BotBlackboardSystem, BotPlannerSystem, BotWorldStateSystem>();
}

void BotSystemTimeSlicing::ForEachOfSlice(const ECS::Query& bots, Lib::Engine::FunctionRef<void(Entity)> visit)
{
    // Works on a copy, so the visitor may change entities without disturbing the walk. In frame 23
    // with 25 bots the start is 3, and places 3, 13 and 23 are visited. With 2 bots the loop would
    // visit nobody in that frame.
    bots.CopyTo(_bots);
    for (auto i = std::size_t(_frameCount % TIME_SLICES_COUNT); i < _bots.size(); i += TIME_SLICES_COUNT)
        visit(_bots[i]);
}

}
