/*
 * Covers three things that share little but the battle components: the stats and numbers a new
 * fighter gets, the end of an entity whose lifecycle follows a timeline, and the fit between the
 * run order table and the systems. Each test makes its own world, and RegisterBattleComponents
 * comes first in all of them. The last two also sort the systems, the second so that it can run
 * updates, the third because sorting is itself the check.
 */
#include "battle/foundation/factory/create_fighter.h"

#include "battle/abilities/effects/lifecycle_system.h"
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/lifecycle_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/lifetime/ref_counting_systems.h"
#include "battle/foundation/lifetime/timer_systems.h"
#include "battle/foundation/space/spatial_bucket_system.h"
#include "battle/foundation/space/update_transform_system.h"
#include "battle/foundation/world/run_order.h"
#include "battle/foundation/world/world_extensions.h"
#include "config/stats/player_config.h"
#include "engine/ecs/world.h"

#include <gtest/gtest.h>

using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Impl::Shared;
using namespace Mechanic::Battle::Impl::Shared::Component::Stats;
using Lib::Engine::ECS::World;

TEST(Fighters, BeginWithTheirBaseStats)
{
    RegisterBattleComponents();
    World world("battle");
    auto& entities = world.EntityManager();

    Configs::PlayerConfig config;
    // Base and maximum speed are set to different numbers so that a mix-up shows: SpeedMax has to
    // hold 5 as Value and 20 as MaxValue.
    config.Stats.BaseValues.HealthCap = 1000;
    config.Stats.BaseValues.Speed = 5;
    config.Stats.MaxValues.Speed = 20;

    auto create = [&](std::uint32_t id) {
        return CreateHumanPlayerSubjectAtPosition(entities, config, config.Stats, Component::Identity(id), {3, 4}, 1)
            .Entity;
    };

    // no server data, as on a client: nobody is numbered
    auto unnumbered = create(1);
    EXPECT_FALSE(entities.Has<HumanPlayerId>(unnumbered));
    EXPECT_EQ(entities.Get<Health>(unnumbered).Value, 1000);
    EXPECT_EQ(entities.Get<SpeedMax>(unnumbered).Value, 5);
    EXPECT_EQ(entities.Get<SpeedMax>(unnumbered).MaxValue, 20);
    EXPECT_EQ(entities.Get<Vulnerability>(unnumbered).Value, 1);

    // Numbering starts once this data exists. Identity 2 gets number 0 and identity 3 gets 1, so
    // numbers follow the order of creation rather than the identity, and the fighter made before
    // isn't counted.
    CreateServerStaticData(entities, {}, {});
    EXPECT_EQ(entities.Get<HumanPlayerId>(create(2)).Id, 0);
    EXPECT_EQ(entities.Get<HumanPlayerId>(create(3)).Id, 1);
}

TEST(Lifecycles, EndWithTheirTimeline)
{
    using namespace Component::Lifecycle;

    RegisterBattleComponents();
    World world("battle");
    world.AddSystem<System::LifecycleSystem>();
    world.SortSystems();
    auto& entities = world.EntityManager();

    auto clock = entities.CreateEntity();
    entities.Add(clock, TimelineComponent(0));
    auto span = entities.CreateEntity();
    // The span is 2 long and, through the reference below, is measured on the clock entity's
    // timeline, which starts at 0.
    entities.Add(span, Lifecycle(0, 2));
    entities.Add(span, TimelineReferenceComponent{clock});

    // paused time doesn't count
    entities.Get<TimelineComponent>(clock).IsPaused = true;
    // Of the three updates only the last two count: the span must outlive the first of them and be
    // gone after the second. Were the paused one counted, the span would already be missing at the
    // first check.
    world.UpdateSimulation();
    entities.Get<TimelineComponent>(clock).IsPaused = false;
    world.UpdateSimulation();
    EXPECT_TRUE(entities.Exists(span));
    world.UpdateSimulation();
    EXPECT_FALSE(entities.Exists(span));
}

// The table must know every system and contradict none of their declarations, else sorting throws.
TEST(BattleRunOrder, FitsTheSystems)
{
    RegisterBattleComponents();
    World world("battle");
    CreateAndAddDefaultCommandBufferSystems(world);
    world.AddSystem<Events::Impl::Server::EventComponentSystem>();
    world.AddSystem<System::Timer::UpdateServerTimeSystem>();
    world.AddSystem<System::Timer::UpdateTimerSystem>();
    world.AddSystem<System::SpatialBucketSystem>();
    world.AddSystem<System::Transform::UpdateTransformSystem>();
    world.AddSystem<System::RefCounting::ResetReferenceCount>();
    world.AddSystem<System::RefCounting::IncrementReferencesSystem>();
    world.AddSystem<System::RefCounting::DestroyUnusedReferences>();
    world.AddSystem<System::LifecycleSystem>();
    // The loop provides the groups themselves and adds no system to them, so it says nothing about
    // the order inside a group.
    for (auto& group : {Lib::Engine::ECS::GroupType::Of<System::CollisionSystemGroup>(),
                        Lib::Engine::ECS::GroupType::Of<System::MotionSystemGroup>(),
                        Lib::Engine::ECS::GroupType::Of<System::StatsSystemGroup>(),
                        Lib::Engine::ECS::GroupType::Of<System::TriggerSystemGroup>(),
                        Lib::Engine::ECS::GroupType::Of<System::AimSystemGroup>(),
                        Lib::Engine::ECS::GroupType::Of<System::StatusSystemGroup>(),
                        Lib::Engine::ECS::GroupType::Of<System::VisibilitySystemGroup>()})
        world.ProvideGroup(group);

    // Has to be set before the sort, which is what holds the table against the systems'
    // declarations.
    world.SetRunOrder(BattleRunOrder());
    EXPECT_NO_THROW(SortAllSystemAndAddTime(world));
}
