#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/lifetime/ref_counting_systems.h"
#include "battle/foundation/lifetime/reference_counter.h"
#include "battle/foundation/lifetime/timer_extensions.h"
#include "battle/foundation/lifetime/timer_systems.h"
#include "battle/foundation/replication/test_components.h"
#include "battle/foundation/space/space_components.h"
#include "engine/ecs/world.h"
#include "tests/support/recorded_log.h"

using namespace Lib::Engine::ECS;
using namespace Mechanic::Battle::Impl::Shared;
using namespace Mechanic::Battle::Impl::Shared::Component::RefCounting;
using namespace Mechanic::Battle::Impl::Shared::System::RefCounting;
using namespace Mechanic::Battle::Impl::Shared::System::Timer;
using Component::Timer::ServerTime;
using Mechanic::Battle::Events::Impl::Server::EventClientImportance;
using Mechanic::Battle::Events::Impl::Server::EventComponentSystem;
using Mechanic::Battle::Events::Payload::MissEvent;

// the purpose of the timers here
using Purpose = Component::TestComponent1;

namespace
{

// Writes down what a system sees in each tick, and starts everything in the first.
class Observer : public Lib::Engine::ECS::System
{
public:
    static void Declare(SystemSchedule& runs) { runs.In<SimulationSystemGroup>().Always(); }

    std::string Seen;

protected:
    void OnCreate() override
    {
        _events = EntityManager().MakeQuery().All<MissEvent>();
        _counted = EntityManager().MakeQuery().All<ReferenceCounter>();
    }

    void OnUpdate() override
    {
        Seen += Seen.empty() ? "" : " | ";
        if (!_events.IsEmpty())
            Seen += "event ";
        HandleExpiredTimer<Purpose>(EntityManager(),
                                    [&](Entity, Component::Timer::Timer&, Purpose&) { Seen += "timer "; });
        Seen += std::to_string(_counted.Count());
    }

private:
    Query _events;
    Query _counted;
};

class Starter final : public Observer
{
public:
    Entity Holder = Entity::Null;

protected:
    void OnUpdate() override
    {
        Observer::OnUpdate();
        auto& entities = EntityManager();
        if (++_tick == 1)
        {
            World().FindSystem<EventComponentSystem>()->FireEvent(MissEvent{}, EventClientImportance::NotImportant);
            CreateTimer(entities, 2 * Time().Delta, Purpose{}, Entity::Null);

            entities.CreateEntity(Archetype::Of<ReferenceCounter>());
            Holder = entities.CreateEntity();
            entities.Add(Holder, SmartReference{entities.CreateEntity(Archetype::Of<ReferenceCounter>())});
        }
        if (_tick == 3)
            entities.DestroyEntity(Holder);
    }

private:
    int _tick = 0;
};

class LateObserver final : public Observer
{};

}

TEST(Lifetime, FiveTicksOfEventsTimersAndReferences)
{
    Mechanic::Battle::RegisterBattleComponents();
    World world("trace");
    CreateServerStaticData(world.EntityManager(), {}, {});
    auto& early = world.AddSystem<Observer>();
    world.AddSystem<UpdateTimerSystem>();
    world.AddSystem<UpdateServerTimeSystem>();
    auto& starter = world.AddSystem<Starter>();
    auto& late = world.AddSystem<LateObserver>();
    world.AddSystem<DestroyUnusedReferences>();
    world.AddSystem<IncrementReferencesSystem>();
    world.AddSystem<ResetReferenceCount>();
    world.AddSystem<EventComponentSystem>();
    world.SortSystems();

    world.SetTime({.Elapsed = 0, .Delta = 0.066f});
    for (int tick = 0; tick < 5; ++tick)
        world.UpdateSimulation();

    EXPECT_EQ(early.Seen, "0 | event 1 | 1 | timer 0 | 0");
    EXPECT_EQ(starter.Seen, "0 | event 1 | 1 | timer 0 | 0");
    EXPECT_EQ(late.Seen, "2 | event 1 | 1 | timer 0 | 0");
    EXPECT_FLOAT_EQ(world.EntityManager().GetSingleton<ServerTime>().Time, 0.33f);
    EXPECT_EQ(world.EntityManager().EntityCount(), 1);
}

TEST(Lifetime, TimersAddUpInSinglePrecision)
{
    Mechanic::Battle::RegisterBattleComponents();
    constexpr float step = 0.066f;
    struct
    {
        float Duration;
        int Updates;
    } cases[] = {{0.396f, 7}, {step + step + step, 3}, {0.199f, 4}, {0, 1}, {-1, 1}};
    for (auto& c : cases)
    {
        World world("timers");
        world.AddSystem<UpdateTimerSystem>();
        world.SortSystems();
        world.SetTime({.Elapsed = 0, .Delta = step});
        auto& entities = world.EntityManager();
        auto timer = CreateTimer(entities, c.Duration, Purpose{}, Entity::Null);
        int updates = 0;
        for (; !entities.Has<Component::Timer::TagTimerOver>(timer) && updates < 10; ++updates)
            world.UpdateSimulation();
        EXPECT_EQ(updates, c.Updates) << c.Duration;
    }
}

TEST(Lifetime, LostReferencesAreReported)
{
    Mechanic::Battle::RegisterBattleComponents();
    World world("references");
    world.AddSystem<IncrementReferencesSystem>();
    world.SortSystems();
    auto& entities = world.EntityManager();
    auto target = entities.CreateEntity();
    entities.Add(entities.CreateEntity(), SmartReference{target});
    entities.Add(entities.CreateEntity(), SmartReference{Entity::Null});

    RecordedLog log;
    world.UpdateSimulation();
    EXPECT_EQ(log.Lines(), std::vector<std::string>());
    entities.DestroyEntity(target);
    world.UpdateSimulation();
    ASSERT_EQ(log.Lines().size(), 1u);
    EXPECT_TRUE(log.Lines()[0].ends_with("Entity , (0:1) was destroyed manually")) << log.Lines()[0];
}

TEST(Lifetime, WhoSleepsKeepsWhatHeRefersTo)
{
    Mechanic::Battle::RegisterBattleComponents();
    World world("sleeper");
    world.AddSystem<ResetReferenceCount>();
    world.AddSystem<IncrementReferencesSystem>();
    world.AddSystem<DestroyUnusedReferences>();
    world.SortSystems();
    auto& entities = world.EntityManager();
    const auto aim = entities.CreateEntity(Archetype::Of<ReferenceCounter>());
    const auto monster = entities.CreateEntity(Archetype::Of<Component::SleepRadius, Disabled>());
    entities.Add(monster, SmartReference{aim});

    world.UpdateSimulation();
    EXPECT_TRUE(entities.Exists(aim));
    entities.Remove<SmartReference>(monster);
    world.UpdateSimulation();
    EXPECT_FALSE(entities.Exists(aim));
}
