/*
 * Runs small effect graphs written as JSON and checks which outputs are invoked in which tick, and
 * that finished, failed, stopped or edited effects leave no entities behind. The usual path is
 * that GraphText makes the asset text, Preload loads it, an EffectBattle watches and starts the
 * graph, and Trace turns the ticks into lines to compare. Types have to be registered before a
 * Preload reads them, and Watch comes before the first tick, or the first outputs would go untold.
 * Other tests read values without running anything, or play the game's own graphs at random.
 */
#include "battle/abilities/contacts/dps_collision_trigger_system.h"
#include "battle/abilities/effects/effect_system.h"
#include "battle/abilities/nodes/flow/wait_node.h"
#include "battle/abilities/nodes/shapes/shape_common_part.h"
#include "battle/abilities/nodes/values/context_nodes.h"
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/events/collision_payloads.h"
#include "engine/assets/content_folder.h"
#include "tests/support/effect_battle.h"
#include "tests/support/preload.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

#include <map>
#include <random>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

namespace
{

using Lines = std::vector<std::string>;

// Fails where its author wants it to.
class FailingNode final : public ACompositeEcsNode
{
public:
    LifecyclePart Lifecycle;
    // Takes "spawn", "start", "finish" or "tear-down"; with other text the node doesn't throw.
    std::string FailsIn;

    void FinishNode(const EffectContext& context) override
    {
        // The base class does its work first, here as in Spawn and Activate, so the error strikes
        // when that step's usual work is already done.
        ACompositeEcsNode::FinishNode(context);
        Reach("finish");
    }
    void TearDown(const EffectContext&) override { Reach("tear-down"); }

    static void Describe(Lib::Engine::TypeBuilder<FailingNode>& type)
    {
        type.Define<ACompositeEcsNode>({FIELD(Lifecycle), FIELD(FailsIn)});
    }

protected:
    void Spawn(const EffectContext& context, Entity entity) override
    {
        ACompositeEcsNode::Spawn(context, entity);
        Reach("spawn");
    }
    void Activate(const EffectContext& context) override
    {
        ACompositeEcsNode::Activate(context);
        Reach("start");
    }

private:
    void Reach(const std::string& place) const
    {
        if (FailsIn == place)
            throw Lib::Engine::InvalidOperationError("fails in " + place);
    }
};

// Has the common part of a shape but no form or size, so contacts can be fed to it by hand.
class AreaNode final : public ACompositeEcsNode
{
public:
    LifecyclePart Lifecycle;
    ShapeCommonPart ShapeCommon;

    static void Describe(Lib::Engine::TypeBuilder<AreaNode>& type)
    {
        type.Define<ACompositeEcsNode>({FIELD(Lifecycle), FIELD(ShapeCommon)});
    }
};

std::string GraphText(const std::string& nodes, const std::string& edges)
{
    // The start node is always there, so the comma depends on whether others follow; one left over
    // would break the JSON.
    return R"({ "$type": "EffectConfig", "Nodes": { "start": { "$type": "EffectNode" })" +
           (nodes.empty() ? "" : ", " + nodes) + R"( }, "Edges": [ )" + edges + " ] }";
}

Configs::EffectConfig& GraphAt(const std::string& path)
{
    return *Preload::Resources().FindAtPath<Configs::EffectConfig>(path);
}

// The ticks in which something is invoked: "0 start.OnStart delay.OnStart".
Lines Trace(EffectBattle& battle, int ticks)
{
    // Ticks count from this call, not from the battle's beginning. Tick's text starts with a
    // space, so the number is simply put in front, and ticks with nothing to tell leave a gap in
    // the numbers.
    Lines lines;
    for (int tick = 0; tick < ticks; ++tick)
        if (auto line = battle.Tick(); !line.empty())
            lines.push_back(std::to_string(tick) + line);
    return lines;
}

class Effects : public testing::Test
{
protected:
    static void SetUpTestSuite()
    {
        Preload::AddTypes<FailingNode, AreaNode>();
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
        // Names in a line stand in the order of invocation. In the first case the wait of 0.2 ends
        // in tick 4, and its OnGracefulDestroy starts the burst before its OnAnyDestroy is told.
        // The burst fires in ticks 4, 5 and 7, and each spark starts one tick later, in 5, 6 and
        // 8.
        Lines Expected;
    } cases[] = {
        // shots at the caster, each of which starts another effect in the next tick
        {R"("caster": { "$type": "CasterNode" }, "delay": { "$type": "WaitNode", "Lifecycle": { "Duration": 0.2 } },
            "burst": { "$type": "RepeaterNode", "RepeaterPart": { "FireRate": 0.132, "Count": 3 } },
            "spark": { "$type": "SpawnEffectNode", "EffectConfig": "Preloaded/Spark" })",
         R"("start.OnStart -> delay.Start", "delay.OnGracefulDestroy -> burst.Start",
            "caster.CasterCharacter -> burst.Target", "burst.OnFire -> spark.Spawn")",
         {"0 start.OnStart delay.OnStart", "4 delay.OnGracefulDestroy burst.OnStart delay.OnAnyDestroy burst.OnFire",
          "5 start.OnStart burst.OnFire", "6 start.OnStart",
          "7 burst.OnFire burst.OnGracefulDestroy burst.OnAnyDestroy", "8 start.OnStart"}},
        // one shot in the middle, then a pair
        {R"("caster": { "$type": "CasterNode" }, "cone": { "$type": "ConeSpreadEmitterNode", "ConeSpreadEmitterPart": {
            "Count": 3, "EffectConfig": "Preloaded/Spark", "PauseBetweenProjectiles": 0.132, "SpawnOrigin": "Centre" } })",
         R"("start.OnStart -> cone.Start", "caster.CasterCharacter -> cone.Target")",
         {"0 start.OnStart cone.OnStart", "1 start.OnStart cone.OnGracefulDestroy cone.OnAnyDestroy",
          "2 start.OnStart start.OnStart"}},
        {R"("caster": { "$type": "CasterNode" }, "mark": { "$type": "SpecificTargetSelector", "Duration": 0.2 })",
         R"("start.OnStart -> mark.Invoke", "caster.CasterCharacter -> mark.Target")",
         {"0 start.OnStart mark.OnInvoke mark.While", "4 end:mark.While"}},
        // the next one keeps the effect alive
        {R"("a": { "$type": "WaitNode", "Lifecycle": { "Duration": 0 } },
            "b": { "$type": "WaitNode", "Lifecycle": { "Duration": 0 } })",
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
        Preload preload({{"Graph.asset", GraphText(c.Nodes, c.Edges)}, {"Spark.asset", GraphText("", "")}});
        RecordedLog log;
        EffectBattle battle;
        battle.Watch(GraphAt("Graph"));
        battle.Watch(GraphAt("Spark"));
        battle.Start(GraphAt("Graph"));
        EXPECT_EQ(Trace(battle, 20), c.Expected);
        // Twenty ticks are plenty, as the longest case is over in tick 8. By then effects and
        // their nodes have to be gone.
        EXPECT_EQ(battle.EntityCount(), 0);
        EXPECT_EQ(log.Lines(), Lines());
    }
}

TEST_F(Effects, FailAlone)
{
    struct
    {
        // Serves as label and as the node's own FailsIn. "a loop" names none of its places, so
        // that case fails through its edges: good starts bad and bad starts good.
        const char* FailsIn;
        const char* Edges;
        const char* Message;
    } cases[] = {
        {"spawn", R"("start.OnStart -> bad.Start")", "fails in spawn"},
        {"start", R"("start.OnStart -> bad.Start")", "fails in start"},
        {"finish", R"("start.OnStart -> bad.Start")", "fails in finish"},
        {"tear-down", R"("start.OnStart -> bad.Start")", "fails in tear-down"},
        {"a loop", R"("good.OnStart -> bad.Start", "bad.OnStart -> good.Start")", "could not be linked"},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.FailsIn);
        auto nodes = R"("good": { "$type": "WaitNode" }, "bad": { "$type": "FailingNode", "FailsIn": ")" +
                     std::string(c.FailsIn) + R"(", "Lifecycle": { "Duration": 0.2 } })";
        // the loop is reported here
        RecordedLog loading;
        Preload preload(
            {{"Bad.asset", GraphText(nodes, c.Edges)},
             {"Good.asset", GraphText(R"("wait": { "$type": "WaitNode", "Lifecycle": { "Duration": 0.2 } })",
                                      R"("start.OnStart -> wait.Start")")}});
        // A second log after loading, so that the one line counted below comes from running. The
        // graph with the loop is reported again when it is started.
        RecordedLog log;
        EffectBattle battle;
        // Only the good graph is watched. The bad one is started ahead of it and so has the chance
        // to spoil its ticks.
        battle.Watch(GraphAt("Good"));
        battle.Start(GraphAt("Bad"));
        battle.Start(GraphAt("Good"));
        EXPECT_EQ(Trace(battle, 20),
                  (Lines{"0 start.OnStart wait.OnStart", "4 wait.OnGracefulDestroy wait.OnAnyDestroy"}));
        EXPECT_EQ(battle.EntityCount(), 0);
        ASSERT_EQ(log.Lines().size(), 1u);
        EXPECT_NE(log.Lines()[0].find(c.Message), std::string::npos) << log.Lines()[0];
    }
}

TEST_F(Effects, StartOnceAtAnAltar)
{
    Preload preload({{"Graph.asset", GraphText("", "")}});
    EffectBattle battle;
    battle.Watch(GraphAt("Graph"));
    // No Start here: the spawner component brings about the effect, which takes a tick, so the
    // graph begins in tick 1. The remaining ticks show that it doesn't begin twice.
    battle.World.EntityManager().Add(
        battle.CreateActor(),
        Component::Effect::StaticEffectSpawner{ResourceId<Configs::EffectConfig>::GetId(&GraphAt("Graph"))});
    EXPECT_EQ(Trace(battle, 20), Lines{"1 start.OnStart"});
    EXPECT_EQ(battle.EntityCount(), 0);
}

TEST_F(Effects, StopWhenTheirGraphIsEdited)
{
    Preload preload(
        {{"Graph.asset", GraphText(R"("wait": { "$type": "WaitNode" })", R"("start.OnStart -> wait.Start")")},
         {"Other.asset", GraphText(R"("wait": { "$type": "WaitNode" })", R"("start.OnStart -> wait.Start")")}});
    EffectBattle battle;
    battle.Start(GraphAt("Graph"));
    battle.Start(GraphAt("Graph"));
    battle.Start(GraphAt("Other"));
    battle.Tick();
    // Three effects with one wait each: 3 + 3 entities.
    EXPECT_EQ(battle.EntityCount(), 6);
    // Adding a group counts as an edit. Both effects of this graph end at once, without a tick;
    // the other graph's effect and its wait remain.
    GraphAt("Graph").AddGroup({"Waits", {0, 0}});
    EXPECT_EQ(battle.EntityCount(), 2);
}

TEST_F(Effects, HitWhoStaysInTheirShapeOncePerSecond)
{
    Preload preload({{"Graph.asset", GraphText(R"("area": { "$type": "AreaNode", "Lifecycle": { "Duration": 3 } })",
                                               R"("start.OnStart -> area.Start")")}});
    // The system that repeats the hits isn't part of the plain battle and is added here.
    EffectBattle battle([](ECS::World& world, auto&) { world.AddSystem<System::DPSCollisionTriggerSystem>(); });
    battle.Watch(GraphAt("Graph"));
    auto effect = battle.Start(GraphAt("Graph"));
    battle.Tick();

    auto& entities = battle.World.EntityManager();
    // The area's entity is made by the tick above, so it can't be asked for earlier.
    auto area = battle.World.FindSystem<System::EffectSystem>()->GetNodeInstances(effect)[0];
    // This one event stays for the whole trace and plays a caster who never leaves. Hits come 16
    // ticks apart, in 0, 16 and 32.
    entities.Add(entities.CreateEntity(), Events::Payload::OnStayCollisionEvent{battle.Caster, area});
    EXPECT_EQ(Trace(battle, 40), (Lines{"0 area.Dps", "16 area.Dps", "32 area.Dps"}));
}

TEST_F(Effects, MayOutliveTheirConcentration)
{
    for (bool outlives : {false, true})
    {
        SCOPED_TRACE(outlives);
        auto nodes =
            R"("wait": { "$type": "WaitNode" }, "focus": { "$type": "ConcentrationNode", "Lifecycle": { "Duration": 1 },
            "DoNotDestroyEffectOnInterrupt": )" +
            std::string(outlives ? "true" : "false") + " }";
        // The focus interrupts itself through its own edge when it ends; each output must still be
        // told just once.
        Preload preload(
            {{"Graph.asset", GraphText(nodes, R"("start.OnStart -> wait.Start", "start.OnStart -> focus.Start",
                                                             "focus.OnAnyDestroy -> focus.Interrupt")")}});
        EffectBattle battle;
        battle.World.EntityManager().Add<Component::Movement::ActionPermissions>(battle.Caster);
        battle.Watch(GraphAt("Graph"));
        auto effect = battle.Start(GraphAt("Graph"));
        battle.Tick();

        auto& system = *battle.World.FindSystem<System::EffectSystem>();
        auto context = system.CreateEffectContext(system, effect);
        battle.Invoked.clear();
        system.InterruptConcentration(context);
        EXPECT_EQ(battle.Invoked, " focus.OnAnyDestroy focus.OnInterruptDestroy");
        // Counted without another tick. If the effect outlives its focus, it and its two node
        // entities are still there; otherwise all three go at once.
        EXPECT_EQ(battle.EntityCount(), outlives ? 3 : 0);
        // for an effect that is gone it does nothing
        system.StopEffect(context);
        battle.Invoked.clear();
        system.InterruptConcentration(context);
        EXPECT_EQ(battle.Invoked, "");
    }
}

TEST_F(Effects, EndQuietlyWhenTheyCannotGoOn)
{
    struct
    {
        const char* What;
        // The first graph starts its concentration only after 0.2, when the caster is already
        // gone. In the second, a distance of 1 at speed 0 gives the wait a duration without end.
        const char* Nodes;
        const char* Edges;
    } cases[] = {
        {"a concentration of somebody who is gone",
         R"("wait": { "$type": "WaitNode", "Lifecycle": { "Duration": 0.2 } }, "focus": { "$type": "ConcentrationNode" })",
         R"("start.OnStart -> wait.Start", "wait.OnAnyDestroy -> focus.Start")"},
        {"an endless duration",
         R"("wait": { "$type": "WaitNode" }, "time": { "$type": "DurationCalcNode", "Speed": 0, "Distance": 1 })",
         R"("start.OnStart -> wait.Start", "time.Duration -> wait.Duration")"},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.What);
        Preload preload({{"Graph.asset", GraphText(c.Nodes, c.Edges)}});
        RecordedLog log;
        EffectBattle battle;
        battle.World.EntityManager().Add<Component::Movement::ActionPermissions>(battle.Caster);
        // one is under way when its caster goes, the other not made yet
        battle.Start(GraphAt("Graph"));
        battle.Tick();
        battle.Start(GraphAt("Graph"));
        battle.World.EntityManager().DestroyEntity(battle.Caster);
        Trace(battle, 10);
        ECS::Query effects = battle.World.EntityManager().MakeQuery().All<Component::Effect::EffectComponent>();
        EXPECT_EQ(effects.Count(), 0);
        EXPECT_EQ(log.Lines(), Lines{});
    }
}

// Spoilers of abilities read graphs that don't run.
TEST_F(Effects, AnswerValuesWithoutRunning)
{
    Preload preload({{"Graph.asset", GraphText(R"("power": { "$type": "InteractiveCastingNode" },
                                                  "wait": { "$type": "WaitNode" })",
                                               "")},
                     {"Ability.asset", R"({ "$type": "AbilityConfig", "_effect": "Preloaded/Graph" })"}});
    EffectBattle battle;
    auto& system = *battle.World.FindSystem<System::EffectSystem>();
    auto context =
        EffectContext::CreateFake(system, *Preload::Resources().FindAtPath<Configs::AbilityConfig>("Ability"), 0.5f);
    auto& nodes = context.EffectConfig.Nodes;
    // The 0.5 given to CreateFake comes back as the preparation, though no node has been started.
    // Asking for the wait's entity is an error, because nothing has made one.
    EXPECT_EQ(dynamic_cast<InteractiveCastingNode&>(*nodes.At("power")).Preparation.GetValue(context), 0.5f);
    EXPECT_THROW(dynamic_cast<WaitNode&>(*nodes.At("wait")).GetEntity(context), Lib::Engine::InvalidOperationError);
}

// All graphs of the game, started, started again, interrupted and stopped at random.
TEST_F(Effects, LeaveNothingBehind)
{
    std::map<std::string, std::string> files;
    // The path is relative, so the test has to run from the folder that holds content.
    Lib::Engine::DiskFolder folder("content/Preloaded/Config/Effects");
    for (auto& path : folder.List())
        files["Config/Effects/" + path] = folder.Read(path);
    Preload preload(files);
    auto graphs = Preload::Resources().Resources<Configs::EffectConfig>();
    RecordedLog log;
    EffectBattle battle;
    auto& entities = battle.World.EntityManager();
    auto& system = *battle.World.FindSystem<System::EffectSystem>();
    ECS::Query running = entities.MakeQuery().All<System::EffectSystem::EffectActiveComponent>();
    // A fixed seed gives the same numbers on every run.
    std::mt19937 random(1);

    auto act = [&](const std::vector<Entity>& effects) {
        // 0 starts an effect, 1 stops one, 2 interrupts a node and 3 starts a node again. With
        // nothing running it always starts, which also keeps the modulo below from dividing by
        // zero.
        auto action = random() % 4;
        if (action == 0 || effects.empty())
            return (void)battle.Start(*graphs[random() % graphs.size()], battle.Caster);
        auto effect = effects[random() % effects.size()];
        // The list was taken before the fifty actions of this tick, so an earlier one may have
        // ended this effect.
        if (!entities.Exists(effect))
            return;
        auto context = system.CreateEffectContext(system, effect);
        if (action == 1)
            return system.StopEffect(context);
        auto& nodes = context.EffectConfig.EcsNodes;
        // An empty list must not reach the modulo. A node without a lifecycle gives null and is
        // left alone.
        auto* node = nodes.empty() ? nullptr : dynamic_cast<ILifecycleNode*>(nodes[random() % nodes.size()]);
        if (node && action == 2)
            node->InterruptNode(context);
        else if (node)
            node->GetStartInput().OnTriggered.Invoke(context);
    };
    for (int tick = 0; tick < 2000; ++tick)
    {
        auto effects = running.Entities();
        for (int i = 0; i < 50; ++i)
            act(effects);
        battle.Tick();
    }
    // One round may not be enough: a tick can bring up effects that were asked for before it, like
    // the sparks above that start a tick after their shot.
    for (int tick = 0; tick < 5; ++tick)
    {
        for (auto effect : running.Entities())
            system.StopEffect(system.CreateEffectContext(system, effect));
        battle.Tick();
    }
    EXPECT_EQ(battle.EntityCount(), 0);
}

TEST_F(Effects, EndWithoutATraceBeforeTheyBegin)
{
    Preload preload({{"Graph.asset", GraphText("", "")}});
    EffectBattle battle;
    // Start hands back the effect's entity before any tick has begun its graph. Destroyed in
    // between, it must leave nothing for the next tick to begin.
    battle.World.EntityManager().DestroyEntity(battle.Start(GraphAt("Graph")));
    battle.Tick();
    EXPECT_EQ(battle.EntityCount(), 0);
}

}
