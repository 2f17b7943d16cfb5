/*
 * Sends hits through a filter node and checks which come out: by kind of target, by chance, by
 * number per target, or just the first. Each test loads a graph in which hit feeds the filter and
 * yes or no stand behind it, makes a RunningEffect for it and invokes the ports of hit directly,
 * without battle ticks. What reaches a HitNode is written into the shared Calls, which therefore
 * has to be emptied before each test and each looped case.
 */
#include "battle/abilities/nodes/targets/trigger_filter_nodes.h"

#include "battle/abilities/nodes/flow/convert_trigger_to_action_node.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "engine/base/random.h"
#include "engine/ecs/buffer.h"
#include "tests/battle/abilities/graph_types.h"

#include <gtest/gtest.h>

#include <cmath>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

namespace
{

using Lines = std::vector<std::string>;
using Component::Actor::TagActorVisibleOnMinimap;
using Component::Mob::TagChest;
using Component::Mob::TagMonster;
using Component::Snapshot::TagPlayer;

class TriggerFilters : public testing::Test
{
protected:
    static void SetUpTestSuite() { AddTypes(); }

    void SetUp() override { Calls.clear(); }

    // "hit" triggers the filter, "yes" and "no" hear what comes out
    Configs::EffectConfig& Load(const std::string& filter, const std::string& edges)
    {
        // The filter text is put behind the $type key, so it starts with the quoted type name and
        // may go on with fields.
        return _files.Load("Graph", R"("Nodes": { "hit": { "$type": "HitNode" }, "yes": { "$type": "HitNode" },
            "no": { "$type": "HitNode" }, "volley": { "$type": "SubEffectParametersNode" },
            "filter": { "$type": )" + filter +
                                        R"( } }, "Edges": [ )" + edges + " ]");
    }

    GraphFiles _files;
};

}

TEST_F(TriggerFilters, TellKindsOfTargetsApart)
{
    using ECS::Archetype;
    struct
    {
        // A monster seen on the minimap counts as a boss, one that isn't as a mob, and AllMonsters
        // takes both but no chest. A bar joins several kinds.
        const char* TargetOnly;
        Archetype Target;
        bool IsTargeted;
    } cases[] = {
        {"None", Archetype::Of<TagPlayer>(), false},
        {"Players", Archetype::Of<TagPlayer, TagActorVisibleOnMinimap>(), true},
        {"Players", Archetype::Of<TagMonster>(), false},
        {"Bosses", Archetype::Of<TagMonster, TagActorVisibleOnMinimap>(), true},
        {"Bosses", Archetype::Of<TagMonster>(), false},
        {"Mobs", Archetype::Of<TagMonster>(), true},
        {"Mobs", Archetype::Of<TagMonster, TagActorVisibleOnMinimap>(), false},
        {"AllMonsters", Archetype::Of<TagMonster, TagActorVisibleOnMinimap>(), true},
        {"AllMonsters", Archetype::Of<TagMonster>(), true},
        {"AllMonsters", Archetype::Of<TagChest>(), false},
        {"AllMonsters", Archetype::Of<TagPlayer>(), false},
        {"Players|Chests", Archetype::Of<TagChest>(), true},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.TargetOnly);
        Calls.clear();
        auto& graph = Load(R"("TriggerTargetTypeFilterNode", "TargetOnly": ")" + std::string(c.TargetOnly) + "\"",
                           R"("hit.OnHit -> filter.Invoke", "filter.Targeted -> yes.Hit",
            "filter.NotTargeted -> no.Hit", "hit.Contact -> filter.While", "filter.TargetedWhile -> yes.While")");
        RunningEffect effect(graph);
        auto target = effect.EntityManager().CreateEntity(c.Target);
        auto& hit = NodeOf<HitNode>(graph, "hit");
        hit.Hitter.OnHit.Invoke(effect.Context(), target);
        // Begin and end of a contact come through only for a targeted kind. Nothing is wired for
        // the others, so they leave a single no.Hit.
        hit.Contact.Start(effect.Context(), target);
        hit.Contact.Finish(effect.Context(), target);

        auto name = " " + target.ToString();
        EXPECT_EQ(Calls, c.IsTargeted ? (Lines{"yes.Hit" + name, "yes.Begin" + name, "yes.End" + name})
                                      : (Lines{"no.Hit" + name}));
    }
}

TEST_F(TriggerFilters, PassByChance)
{
    using namespace Component::Stats;
    struct
    {
        const char* Part;
        float Mastery;
        float Resistance;
        // Probability plus mastery minus resistance: 0.3 + 0.1 - 0.2 = 0.2. A certain trigger
        // stays certain against a resistance of 5, 0.009 isn't lifted even by a mastery of 5, and
        // a mastery that is not a number lets nothing through.
        float Expected; // of all
    } cases[] = {
        {R"("Probability": 1)", 0, 0, 1},
        {R"("Probability": 1)", 0, 5, 1},
        {R"("Probability": 0.009)", 5, 0, 0},
        {R"("Probability": 0.3)", 0, 0, 0.3f},
        {R"("Probability": 0.3)", 0.1f, 0, 0.4f},
        {R"("Probability": 0.3)", 0.1f, 0.2f, 0.2f},
        {R"("Probability": 0.3, "IgnoreMasteryAndResistance": true)", 0.1f, 0.2f, 0.3f},
        {R"("Probability": 0.3)", NAN, 0, 0},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(std::string(c.Part) + " " + std::to_string(c.Mastery) + " " + std::to_string(c.Resistance));
        Calls.clear();
        auto& graph = Load(R"("TriggerRandomFilterNode", "RandomFilterPart": { )" + std::string(c.Part) + " }",
                           R"("hit.OnHit -> filter.Invoke", "filter.Filtered -> yes.Hit")");
        RunningEffect effect(graph);
        auto context = effect.Context();
        auto target = effect.EntityManager().CreateEntity();
        context.EffectComponent.Caster = effect.EntityManager().CreateEntity();
        // Only the second of the four values is filled on both sides, so a filter that read
        // another one would miss the expected share.
        effect.EntityManager().Add(context.EffectComponent.Caster, Mastery{{0, c.Mastery, 0, 0}});
        effect.EntityManager().Add(target, Resistance{{0, c.Resistance, 0, 0}});

        constexpr int count = 4000;
        // The same seed for each case makes the counts repeatable and independent of the order of
        // the cases.
        Lib::Engine::Random::Reseed(7);
        for (int i = 0; i < count; ++i)
            NodeOf<HitNode>(graph, "hit").Hitter.OnHit.Invoke(context, target);
        // Shares of 0 and 1 have to be exact. For the others 0.03 is about four standard
        // deviations, as sqrt(0.3 * 0.7 / 4000) is 0.007.
        EXPECT_NEAR(static_cast<float>(Calls.size()) / count, c.Expected,
                    c.Expected == 0 || c.Expected == 1 ? 0 : 0.03);
    }
}

TEST_F(TriggerFilters, CountTheHitsOfAVolley)
{
    auto& graph = Load(R"("TriggerHitsPerEntityFilter")", R"("volley.TriggerHitsLimiter -> filter.TriggerHitsLimiter",
            "hit.OnHit -> filter.In", "filter.Out -> yes.Hit")");
    RunningEffect effect(graph);
    auto context = effect.Context();
    auto shoot = [&](Entity target) { NodeOf<HitNode>(graph, "hit").Hitter.OnHit.Invoke(context, target); };

    shoot({5, 1});
    EXPECT_EQ(Calls, Lines()) << "nobody counts";

    using namespace Component::Trigger;
    auto holder =
        effect.EntityManager().CreateEntity(ECS::Archetype::Of<TriggerHitsLimiter, ECS::Buffer<TriggerHitsLimits>>());
    effect.EntityManager().Set(holder, TriggerHitsLimiter{2});
    context.EffectComponent.TriggerHitsLimiterEntity = holder;
    // The limit of 2 holds for each target on its own: of four shots at 5 the first two pass, and
    // of three at 6 the last is dropped.
    for (int target : {5, 6, 5, 5, 5, 6, 6})
        shoot({target, 1});
    EXPECT_EQ(Calls, (Lines{"yes.Hit 5:1", "yes.Hit 6:1", "yes.Hit 5:1", "yes.Hit 6:1"}));
}

TEST_F(TriggerFilters, TurnTheFirstTriggerIntoAnAction)
{
    auto& graph = Load(R"("ConvertTriggerToActionNode")",
                       R"("hit.OnHit -> filter.Invoke", "filter.OnFirstTrigger -> yes.Start")");
    auto& filter = NodeOf<ConvertTriggerToActionNode>(graph, "filter");
    RunningEffect effect(graph);
    auto context = effect.Context();
    // The node's entity is looked up in the context by NodeId, so the test spawns it and puts it
    // into that slot of a list with room for all nodes.
    std::vector<Entity> instances(graph.EcsNodes.size());
    instances.at(static_cast<std::size_t>(filter.NodeId)) = filter.Spawn(context);
    context.NodeInstances = instances;

    EXPECT_EQ(filter.Target.GetValue(context), Entity::Null);
    // The second trigger neither replaces the remembered 5 nor starts yes again.
    for (int target : {5, 6})
        NodeOf<HitNode>(graph, "hit").Hitter.OnHit.Invoke(context, {target, 1});
    EXPECT_EQ(filter.Target.GetValue(context), (Entity{5, 1}));
    EXPECT_EQ(Calls, Lines{"yes.Start"});
}

}
