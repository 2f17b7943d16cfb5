// Two forests live in one frame loop, each a world of its own; one of them ends early. Every system says
// what it sees. The output is the same in every run and stands in ecs_demo.txt.

#include "engine/base/format.h"
#include "engine/ecs/command_buffer_systems.h"
#include "engine/ecs/world.h"
#include "engine/ecs/world_loop.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"

#include <cstdio>
#include <string>

namespace
{

using namespace Lib::Engine;
using namespace Lib::Engine::ECS;

struct Hunger
{
    int Value;
};
// an event: it lives from the end of one tick to the end of the next
struct Howl
{
    Entity Wolf;
};
// seen during the whole tick after the one that set it
struct TagTired
{};

class Speaker : public System
{
protected:
    void Say(const std::string& text) const
    {
        std::printf("  %-6s %-14s %s\n", World().Name().c_str(), Type().Name().c_str(), text.c_str());
    }
};

class TimeSystem final : public Speaker
{
public:
    static void Declare(SystemSchedule& runs) { runs.First().After<BeginSimulationCommandBufferSystem>(); }

private:
    void OnUpdate() override
    {
        World().SetTime({Clock::Now(), static_cast<float>(Clock::Delta())});
        Say(Format("tick at {0:0.##} s", Time().Elapsed));
    }
};

class BirthSystem final : public Speaker
{
    void OnUpdate() override
    {
        if (_tick++ % 3 != 0)
            return;
        auto wolf = PostUpdateCommands().CreateEntity(Archetype::Of<Hunger>());
        PostUpdateCommands().Set(wolf, Hunger{1});
        Say("wolf " + wolf.ToString() + " is on its way, exists: " + (EntityManager().Exists(wolf) ? "yes" : "no"));
    }

    int _tick = 0;
};

class WolfGroup final : public SystemGroup
{
public:
    static void Declare(SystemSchedule& runs) { runs.In<SimulationSystemGroup>().After<BirthSystem>(); }
};

class HungerSystem final : public Speaker
{
public:
    static void Declare(SystemSchedule& runs) { runs.In<WolfGroup>(); }

private:
    void OnCreate() override { _wolves = MakeQuery().All<Hunger>().None<TagTired>(); }

    void OnUpdate() override
    {
        _wolves.ForEach([&](Entity wolf, Hunger& hunger) {
            Say(Format("wolf {0} has hunger {1}", wolf, ++hunger.Value));
            if (hunger.Value < 4)
                return;
            auto howl = EntityManager().CreateEntity(Archetype::Of<Howl, Disabled>());
            EntityManager().Set(howl, Howl{wolf});
            World().FindSystem<EndSimulationCommandBufferSystem>()->CreateCommandBuffer().Add<TagTired>(wolf);
            Say(Format("wolf {0} howls and will be tired", wolf));
        });
    }

    Query _wolves;
};

class RestSystem final : public Speaker
{
public:
    static void Declare(SystemSchedule& runs) { runs.In<WolfGroup>().Before<HungerSystem>(); }

private:
    void OnCreate() override { _tired = MakeQuery().All<Hunger, TagTired>(); }
    void OnStartRunning() override { Say("somebody is tired"); }

    void OnUpdate() override
    {
        _tired.ForEach([&](Entity wolf, Hunger& hunger) {
            hunger.Value = 0;
            PostUpdateCommands().Remove<TagTired>(wolf);
            Say(Format("wolf {0} rests", wolf));
        });
    }

    Query _tired;
};

class ListenSystem final : public Speaker
{
    void OnCreate() override { _howls = MakeQuery().All<Howl>(); }
    void OnUpdate() override
    {
        _howls.ForEach([&](const Howl& howl) { Say(Format("hears wolf {0}", howl.Wolf)); });
    }

    Query _howls;
};

class EventSystem final : public Speaker
{
public:
    static void Declare(SystemSchedule& runs) { runs.In<LateSimulationSystemGroup>().Always(); }

private:
    void OnCreate() override
    {
        _shown = MakeQuery().All<Howl>();
        _new = MakeQuery().All<Howl, Disabled>();
    }

    void OnUpdate() override
    {
        EntityManager().DestroyEntities(_shown);
        EntityManager().Remove<Disabled>(_new);
    }

    Query _shown;
    Query _new;
};

class PictureSystem final : public Speaker
{
public:
    static void Declare(SystemSchedule& runs) { runs.In<PresentationSystemGroup>(); }

private:
    void OnCreate() override { _wolves = MakeQuery().All<Hunger>(); }
    void OnUpdate() override { Say(Format("wolves to show: {0}", _wolves.Count())); }
    void OnDestroy() override { Say(Format("wolves left at the end: {0}", _wolves.Count())); }

    Query _wolves;
};

// Added in no special order: declarations sort them.
void Fill(World& world)
{
    world.AddSystem<EndSimulationCommandBufferSystem>();
    world.AddSystem<BeginSimulationCommandBufferSystem>();
    world.AddSystem<PictureSystem>();
    world.AddSystem<EventSystem>();
    world.AddSystem<HungerSystem>();
    world.AddSystem<RestSystem>();
    world.AddSystem<ListenSystem>();
    world.AddSystem<BirthSystem>();
    world.AddSystem<TimeSystem>();
    world.SortSystems();
}

void RunFrames(std::initializer_list<double> durations)
{
    for (auto duration : durations)
    {
        std::printf("frame of %g s\n", duration);
        RunFrame(duration);
    }
}

}

int main()
{
    RegisterComponent<Hunger>("Hunger");
    RegisterComponent<Howl>("Howl");
    RegisterComponent<TagTired>("TagTired");
    Clock::SetFixedStep(0.1);

    World north("north"), south("south");
    Fill(north);
    AddToFrameLoop(north);
    RunFrames({0.1, 0.1});

    std::puts("the south joins");
    Fill(south);
    AddToFrameLoop(south);
    RunFrames({0.1, 0.05, 0.15});

    std::puts("the north ends");
    north.StopUpdates();
    RemoveFromFrameLoop(north);
    RunFrames({0.1});
    north.Dispose();
    RunFrames({0.2, 0.1});
    World::DisposeAll();
}
