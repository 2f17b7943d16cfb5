#include "battle/foundation/events/event_component_system.h"

#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "engine/ecs/world.h"

using namespace Lib::Engine::ECS;
using namespace Mechanic::Battle::Events;
using namespace Mechanic::Battle::Events::Payload;
using Mechanic::Battle::Events::Impl::Server::EventClientImportance;
using Mechanic::Battle::Events::Impl::Server::EventComponentSystem;

namespace
{

// Fires one event in its second update, and notes how many it sees in each.
class Watcher : public System
{
public:
    static void Declare(SystemSchedule& runs) { runs.Always(); }

    std::string Seen;
    bool Fires = false;

protected:
    void OnCreate() override { _events = MakeQuery().All<DamageEvent>(); }
    void OnUpdate() override
    {
        Seen += std::to_string(_events.Count());
        if (Fires && Seen.size() == 2)
            World().FindSystem<EventComponentSystem>()->FireEvent(
                DamageEvent{.Caster = {}, .Identity = 7, .Subject = {}}, Entity{1, 1}, {2, 3},
                EventClientImportance::NotImportant);
    }

private:
    Query _events;
};

class EarlyWatcher final : public Watcher
{};
class LateWatcher final : public Watcher
{};

}

// All systems see an event in the tick after it was fired, whether they run before or after the firing one.
TEST(Events, LiveForTheTickAfterTheirFiring)
{
    Mechanic::Battle::RegisterBattleComponents();
    World world("events");
    auto& before = world.AddSystem<EarlyWatcher>();
    auto& firing = world.AddSystem<Watcher>();
    auto& after = world.AddSystem<LateWatcher>();
    firing.Fires = true;
    world.AddSystem<EventComponentSystem>();
    world.SortSystems();
    for (int tick = 0; tick < 5; ++tick)
        world.UpdateSimulation();

    EXPECT_EQ(before.Seen, "00100");
    EXPECT_EQ(firing.Seen, "00100");
    EXPECT_EQ(after.Seen, "00100");
    EXPECT_EQ(world.EntityManager().EntityCount(), 0);
}
