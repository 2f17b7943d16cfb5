#include "battle/abilities/collision/deactivation_timer_system.h"
#include "battle/abilities/effects/effect_system.h"
#include "battle/abilities/effects/lifecycle_system.h"
#include "battle/abilities/effects/node_lifecycle_system.h"
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/factory/create_effect.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "battle/foundation/lifetime/ref_counting_systems.h"
#include "engine/ecs/world.h"
#include "engine/loop/clock.h"
#include "tests/battle/abilities/effect_trace.h"
#include "tests/config/preload.h"
#include "tests/engine/recorded_log.h"

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

namespace
{

using Lines = std::vector<std::string>;

// A battle with one fighter, in which effects run.
class Battle
{
public:
    Battle()
    {
        Lib::Engine::Clock::SetFixedStep(0.066);
        _world.EntityManager().CreateEntity();
        Caster = _world.EntityManager().CreateEntity(ECS::Archetype::Of<Component::Space::TransformComponent>());
        _entityCount = _world.EntityManager().EntityCount();

        _world.AddSystem<System::EffectSystem>(_identities);
        _world.AddSystem<System::LifecycleSystem>();
        _world.AddSystem<System::NodeLifecycleSystem>();
        _world.AddSystem<System::DeactivationTimerSystem>();
        _world.AddSystem<System::RefCounting::ResetReferenceCount>();
        _world.AddSystem<System::RefCounting::IncrementReferencesSystem>();
        _world.AddSystem<System::RefCounting::DestroyUnusedReferences>();
        _world.SortSystems();
    }

    Entity Start(const std::string& path)
    {
        auto* graph = Preload::Resources().FindAtPath<Configs::EffectConfig>(path);
        _trace.Watch(*graph);
        return CreateEffect(_world.EntityManager(), _identities,
                            {.EffectConfig = ResourceId<Configs::EffectConfig>::GetId(graph),
                             .Caster = Caster,
                             .Subject = {Caster, 0}});
    }

    // What is invoked in each tick with any: "0 start.OnStart delay.OnStart".
    Lines Run(int ticks)
    {
        Lines lines;
        for (int tick = 0; tick < ticks; ++tick)
        {
            _line.clear();
            _world.UpdateSimulation();
            if (!_line.empty())
                lines.push_back(std::to_string(tick) + _line);
        }
        return lines;
    }

    int EntitiesLeft() { return _world.EntityManager().EntityCount() - _entityCount; }

    Entity Caster;

private:
    ECS::World _world{"battle"};
    Component::IdentityFabric _identities{0};
    int _entityCount;
    std::string _line;
    EffectTrace _trace{[this](const std::string& output) { _line += " " + output; }};
};

class Effects : public testing::Test
{
protected:
    static void SetUpTestSuite()
    {
        Preload::AddTypes<>();
        RegisterBattleComponents();
    }
};

}

TEST_F(Effects, FollowTheirGraph)
{
    struct
    {
        const char* Nodes;
        const char* Edges;
        Lines Expected;
    } cases[] = {
        {R"("delay": { "$type": "WaitNode", "Lifecycle": { "Duration": 0.2 } })",
         R"("start.OnStart -> delay.Start")",
         {"0 start.OnStart delay.OnStart", "4 delay.OnGracefulDestroy delay.OnAnyDestroy"}},
        // the next one keeps the effect alive
        {R"("a": { "$type": "WaitNode", "Lifecycle": { "Duration": 0 } }, "b": { "$type": "WaitNode", "Lifecycle": { "Duration": 0 } })",
         R"("start.OnStart -> a.Start", "a.OnAnyDestroy -> b.Start")",
         {"0 start.OnStart a.OnStart", "2 a.OnGracefulDestroy a.OnAnyDestroy b.OnStart",
          "4 b.OnGracefulDestroy b.OnAnyDestroy"}},
        // two that stop each other: the first to end is not stopped by the second
        {R"("a": { "$type": "WaitNode", "Lifecycle": { "Duration": 0.2 } }, "b": { "$type": "WaitNode" })",
         R"("start.OnStart -> a.Start", "start.OnStart -> b.Start", "a.OnAnyDestroy -> b.Interrupt",
            "b.OnAnyDestroy -> a.Interrupt")",
         {"0 start.OnStart a.OnStart b.OnStart",
          "4 a.OnGracefulDestroy a.OnAnyDestroy b.OnAnyDestroy b.OnInterruptDestroy"}},
        // stays interrupted after a second start
        {R"("a": { "$type": "WaitNode" }, "again": { "$type": "WaitNode", "Lifecycle": { "Duration": 0 } },
            "stop": { "$type": "WaitNode", "Lifecycle": { "Duration": 0.2 } })",
         R"("start.OnStart -> a.Start", "start.OnStart -> again.Start", "start.OnStart -> stop.Start",
            "again.OnGracefulDestroy -> a.Start", "stop.OnGracefulDestroy -> a.Interrupt")",
         {"0 start.OnStart a.OnStart again.OnStart stop.OnStart",
          "2 again.OnGracefulDestroy a.OnStart again.OnAnyDestroy",
          "4 stop.OnGracefulDestroy a.OnAnyDestroy a.OnInterruptDestroy stop.OnAnyDestroy"}},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Edges);
        Preload preload(
            {{"Graph.asset", R"({ "$type": "EffectConfig", "Nodes": { "start": { "$type": "EffectNode" }, )" +
                                 std::string(c.Nodes) + R"( }, "Edges": [ )" + c.Edges + " ] }"}});
        RecordedLog log;
        Battle battle;
        battle.Start("Graph");
        EXPECT_EQ(battle.Run(20), c.Expected);
        EXPECT_EQ(battle.EntitiesLeft(), 0);
        EXPECT_EQ(log.Lines(), Lines());
    }
}

}
