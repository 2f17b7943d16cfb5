#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/bot_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/space_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/foundation/world/run_order.h"
#include "battle/match/sleep/long_dead_system.h"
#include "battle/match/sleep/sleep_system.h"
#include "engine/base/date_time.h"
#include "engine/ecs/world.h"

#include <gtest/gtest.h>

using namespace Lib::Engine::ECS;
using namespace Mechanic::Battle::Impl::Shared;
using namespace Mechanic::Battle::Impl::Shared::Component;
using Lib::Engine::TimeSpan;
using Space::TransformComponent;

namespace
{

struct Map
{
    Map()
    {
        Mechanic::Battle::RegisterBattleComponents();
        world.AddSystem<Mechanic::Battle::Impl::Shared::System::SleepSystem>();
        world.AddSystem<Mechanic::Battle::Impl::Shared::System::LongDeadSystem>();
        world.SetRunOrder(BattleRunOrder());
        world.SortSystems();
    }

    Entity AddPlayer()
    {
        auto player = entities.CreateEntity(Archetype::Of<Snapshot::TagPlayer, TransformComponent>());
        entities.Set(player, TransformComponent({600, 600}, 0));
        return player;
    }

    Entity AddActor(float distance, std::uint32_t identity = 1)
    {
        auto actor = entities.CreateEntity(Archetype::Of<Component::Identity, TransformComponent, SleepRadius>());
        entities.Set(actor, Component::Identity(identity));
        entities.Set(actor, SleepRadius::SmallRadius);
        entities.Set(actor, TransformComponent({600 + distance, 600}, 0));
        return actor;
    }

    void Tick(int count)
    {
        for (int i = 0; i < count; ++i)
            world.UpdateSimulation();
    }

    World world{"map"};
    EntityManager& entities = world.EntityManager();
};

}

TEST(Sleep, EndsBesideAnActivePlayer)
{
    enum Who
    {
        Nobody,
        Fighter,
        Dummy,
        JustDied,
        LongDead
    };
    const struct
    {
        Who Player;
        float Distance;
        bool IsAwake;
    } cases[] = {
        {Fighter, 24.9f, true}, {Fighter, 25, false}, {Nobody, 0, false},
        {Dummy, 1, false},      {JustDied, 1, true},  {LongDead, 1, false},
    };
    for (auto& c : cases)
        for (bool isBornAsleep : {false, true})
        {
            SCOPED_TRACE(::testing::Message() << (&c - cases) << (isBornAsleep ? " born asleep" : " born awake"));
            Map map;
            auto player = c.Player == Nobody ? Entity::Null : map.AddPlayer();
            if (c.Player == Dummy)
                map.entities.Add<Mechanic::Battle::Impl::Server::Component::TagDummy>(player);
            if (c.Player == JustDied || c.Player == LongDead)
            {
                auto since = c.Player == JustDied ? TimeSpan::TicksPerSecond : 501 * TimeSpan::TicksPerSecond / 100;
                map.entities.Add(player, Stats::TagDead{Lib::Engine::DateTime::UtcNow().Ticks() - since});
            }
            auto actor = map.AddActor(c.Distance);
            if (isBornAsleep)
                map.entities.Add<Disabled>(actor);

            map.Tick(isBornAsleep ? 1 : 5);
            EXPECT_NE(map.entities.Has<Disabled>(actor), c.IsAwake);
        }
}

TEST(Sleep, LeavesNoPushBehind)
{
    Map map;
    map.AddPlayer();
    auto monster = map.AddActor(1);
    map.entities.Add(monster, Movement::ExternalVelocity{{{300, 0}}});
    map.entities.Add<Disabled>(monster);
    map.Tick(1);
    ASSERT_FALSE(map.entities.Has<Disabled>(monster));
    EXPECT_EQ(map.entities.Get<Movement::ExternalVelocity>(monster).Value, Mechanic::Battle::Vector2());
}

// Each has its turn, so that a tick needn't look at all.
TEST(Sleep, IsCheckedInTurns)
{
    Map map;
    auto player = map.AddPlayer();
    std::vector<Entity> actors;
    for (std::uint32_t i = 0; i < 10; ++i)
        actors.push_back(map.AddActor(100, i));
    auto countAwake = [&] {
        return std::ranges::count_if(actors, [&](Entity actor) { return !map.entities.Has<Disabled>(actor); });
    };

    std::string awake;
    for (int tick = 0; tick < 17; ++tick)
    {
        // by then everybody has had the forced look that follows his falling asleep
        if (tick == 6)
            map.entities.Get<TransformComponent>(player).Position = {700, 600};
        map.Tick(1);
        awake += std::to_string(countAwake()) + " ";
    }
    EXPECT_EQ(awake, "8 6 4 2 0 0 1 2 3 4 5 6 7 8 9 10 10 ");
}

TEST(LongDead, LosesTheMarkWithItsDeath)
{
    Map map;
    auto player = map.AddPlayer();
    map.entities.Add(player, Stats::TagDead{});
    map.Tick(1);
    EXPECT_TRUE(map.entities.Has<Stats::TagLongDead>(player));
    map.entities.Remove<Stats::TagDead>(player);
    map.Tick(1);
    EXPECT_FALSE(map.entities.Has<Stats::TagLongDead>(player));
}
