/*
 * Checks how nodes react to the death of an actor: whether those that wait for it end gracefully
 * or by interruption, and whether a spawn node reports the death of what it summoned. Both tests
 * register types and components, load a small graph from text, start it in an EffectBattle, change
 * an actor's components by hand and compare the events that the next ticks return.
 */
#include "battle/abilities/nodes/targets/actor_death_node.h"

#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/life_components.h"
#include "tests/support/effect_battle.h"
#include "tests/support/preload.h"

#include <gtest/gtest.h>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

TEST(DeathNodes, EndWithTheirActor)
{
    Preload::AddTypes<>();
    RegisterBattleComponents();
    // two nodes wait for the same death
    Preload preload({{"Graph.asset", R"({ "$type": "EffectConfig", "Nodes": { "start": { "$type": "EffectNode" },
        "caster": { "$type": "CasterNode" }, "once": { "$type": "RepeaterNode", "RepeaterPart": { "Count": 1 } },
        "a": { "$type": "ActorDeathNode" }, "b": { "$type": "ActorDeathNode" } },
        "Edges": [ "start.OnStart -> once.Start", "caster.CasterCharacter -> once.Target",
                   "once.OnFire -> a.ActorSpawn", "once.OnFire -> b.ActorSpawn" ] })"}});
    auto& graph = *Preload::Resources().FindAtPath<Configs::EffectConfig>("Graph");
    using namespace Component::Stats;

    struct
    {
        const char* End;
        // The order counts too: b, wired last, ends before a. A real death puts OnGracefulDestroy
        // ahead of OnAnyDestroy, while an interruption puts OnAnyDestroy first.
        std::string Expected;
    } cases[] = {
        {"death", " b.OnGracefulDestroy b.OnAnyDestroy a.OnGracefulDestroy a.OnAnyDestroy"},
        // a death that was before the nodes began to wait, and none at all
        {"long dead", " b.OnAnyDestroy b.OnInterruptDestroy a.OnAnyDestroy a.OnInterruptDestroy"},
        {"gone", " b.OnAnyDestroy b.OnInterruptDestroy a.OnAnyDestroy a.OnInterruptDestroy"},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.End);
        EffectBattle battle;
        auto& entities = battle.World.EntityManager();
        entities.Add(battle.Caster, TagAlive{});
        entities.Add(battle.Caster, Health{10});
        battle.Watch(graph);
        battle.Start(graph);
        // Gives the repeater time to fire once and start both nodes. The quiet tick after that
        // shows that they keep waiting while the actor lives.
        for (int i = 0; i < 5; ++i)
            battle.Tick();
        EXPECT_EQ(battle.Tick(), "");

        std::string end = c.End;
        if (end == "death")
            entities.Add<TagInstantDeath>(battle.Caster);
        else if (end == "gone")
            entities.DestroyEntity(battle.Caster);
        else
            entities.Add<TagLongDead>(battle.Caster);
        EXPECT_EQ(battle.Tick() + battle.Tick(), c.Expected);
        battle.Tick();
        // Disabled entities are counted too, so an effect that was merely switched off would still
        // show.
        ECS::Query effects = entities.MakeQuery().All<Component::Effect::EffectComponent>().IncludeDisabled();
        EXPECT_EQ(effects.Count(), 0);
    }
}

TEST(DeathNodes, TellWhoHasSummonedTheActor)
{
    Preload::AddTypes<>();
    RegisterBattleComponents();
    Preload preload({{"Wolf.asset", R"({ "$type": "MonsterConfig" })"},
                     {"Graph.asset", R"({ "$type": "EffectConfig", "Nodes": { "start": { "$type": "EffectNode" },
        "wolf": { "$type": "ActorSpawnNode", "ActorSpawnPart": { "Duration": 9, "SpawnActorConfig": "Preloaded/Wolf" } } },
        "Edges": [ "start.OnStart -> wolf.Start" ] })"}});
    auto& graph = *Preload::Resources().FindAtPath<Configs::EffectConfig>("Graph");
    EffectBattle battle;
    auto& entities = battle.World.EntityManager();
    battle.Watch(graph);
    battle.Start(graph);
    battle.Tick();
    battle.Tick();

    using namespace Component;
    // The test plays the spawner here: the node has left a request, and the wolf made by hand
    // points back to it. Single relies on there being just one.
    ECS::Query requests = entities.MakeQuery().All<Spawn::SummonActorId>();
    auto wolf = battle.CreateActor();
    entities.Add(wolf, Spawn::ActorSpawnReferenceComponent{requests.Single(), 0});
    entities.Add(wolf, Stats::TagAlive{});
    // Alive but without health, so the battle itself lets the wolf die. The news comes with the
    // second tick, and only once.
    entities.Add(wolf, Stats::Health{0});
    EXPECT_EQ(battle.Tick(), "");
    EXPECT_EQ(battle.Tick(), " wolf.OnActorDead");
    EXPECT_EQ(battle.Tick(), "");
}

}
