/*
 * Loads small graphs from texts and checks how the ports of their nodes are ordered, linked by
 * edges, read and fired. The larger tests walk a table of cases: the case's text is pasted into a
 * graph, the graph is loaded through the fixture's GraphFiles, and the outcome is compared with
 * the row. Values are pulled from outputs with the context of a RunningEffect, while signals are
 * pushed in by hand and observed through Calls, a list that the nodes append to. Logged lines are
 * part of most expectations, since a refused edge shows itself mainly there.
 */
#include "battle/abilities/nodes/values/get_position_node.h"
#include "tests/battle/abilities/graph_types.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

using testing::Test;

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

namespace
{

using Lines = std::vector<std::string>;

class Ports : public Test
{
protected:
    // Graph texts name their nodes by "$type", so the types have to be registered before the first
    // test loads a graph.
    static void SetUpTestSuite() { AddTypes(); }

    // Calls is one list for the whole program, so entries from an earlier test would otherwise
    // count in the next one.
    void SetUp() override { Calls.clear(); }

    // Keeps each loaded graph until the test ends, so references to its nodes stay usable after
    // another Load.
    GraphFiles _files;
};

// A port that comes with a member gets that member's name in front: OnHit in Hitter becomes
// "Hitter.OnHit", while the node's own port is plain "OnStart".
Lines Names(auto& ports)
{
    Lines names;
    for (auto* port : ports)
        names.emplace_back(port->Part ? port->Part->Name + std::string(".") + port->MemberInfo->Name
                                      : port->MemberInfo->Name);
    return names;
}

}

TEST_F(Ports, StandInTheOrderOfTheClassWithTheirPartsAtTheirPlaces)
{
    auto& graph = _files.Load("Graph", R"("Nodes": { "hit": { "$type": "HitNode" } })");
    auto& node = NodeOf<HitNode>(graph, "hit");
    // Start and Interrupt come first because EchoNode describes them with Order -1000; HitNode's
    // own ports follow in the order of its field list.
    EXPECT_EQ(Names(node.InputPorts), (Lines{"Start", "Interrupt", "Hit", "While", "Place", "Effect", "Deaf"}));
    // Hitter is listed before Contact, so both of its ports stand before Contact, in the order in
    // which Body lists them.
    EXPECT_EQ(Names(node.OutputPorts),
              (Lines{"OnStart", "Hitter.OnHit", "Hitter.OnStart", "Contact", "Self", "Unknown"}));
    // The owner is the node itself, even though the port lives inside the Hitter member.
    EXPECT_EQ(node.Hitter.OnHit.Owner, &node);
}

TEST_F(Ports, PullValues)
{
    // SumNode never binds Unbound. The case that links it to sum.B expects 5, so B then counts as
    // 0 and not as its default 1.
    const std::string unbound =
        "Error: [Fatal error: GetData callback was not bound in Node Sum  other! See Bind() method]";
    // Without edges sum gives 5 + 1 = 6. The other node has no A in its text, so its Sum is 0 + 1
    // = 1, and linked to sum.A it makes 1 + 1 = 2. An int output may feed a float input, which
    // gives 3 + 1 = 4, but a float output is refused by the int input, which then keeps its 7. Of
    // two edges to one input the first one wins.
    struct
    {
        const char* Edges;
        float Sum;
        int Whole;
        // Stays true for an edge of the wrong type: the input keeps its own value, yet it counts
        // as connected.
        bool IsConnected; // A, B or Whole
        Lines Messages;
    } cases[] = {
        {"", 6, 7, false, {}},
        {R"("other.Sum -> sum.A")", 2, 7, true, {}},
        {R"("other.Three -> sum.A")", 4, 7, true, {}},
        {R"("other.Three -> sum.Whole")", 6, 3, true, {}},
        {R"("other.Sum -> sum.A", "other.Three -> sum.A")",
         2,
         7,
         true,
         {"Error: [Trying to connect multiple edges to a single input port of Sum  ]"}},
        {R"("other.Sum -> sum.Whole")",
         6,
         7,
         true,
         {"Error: [Trying to connect edge from DataOutputPort to DataInputPort in Sum  ]"}},
        {R"("other.Unbound -> sum.B")", 5, 7, true, {unbound}},
        {R"("other.Sum -> sum.C")", 6, 7, false, {"Error: Removing invalid edge other.Sum -> sum.C"}},
        {R"("nobody.Sum -> sum.A")", 6, 7, false, {"Error: Removing invalid edge nobody.Sum -> sum.A"}},
        {R"("other.Sum -> sum.A", "other.Sum -> sum.A")",
         2,
         7,
         true,
         {"Error: Removing invalid edge other.Sum -> sum.A"}},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Edges);
        // Has to exist before the load, so that lines logged while the edges are linked are
        // recorded too.
        RecordedLog log;
        auto& graph = _files.Load("Graph", R"("Nodes": { "sum": { "$type": "SumNode", "A": 5 },
            "other": { "$type": "SumNode" } }, "Edges": [ )" +
                                               std::string(c.Edges) + " ]");
        auto& sum = NodeOf<SumNode>(graph, "sum");
        RunningEffect effect(graph);
        EXPECT_EQ(sum.Sum.GetValue(effect.Context()), c.Sum);
        EXPECT_EQ(sum.Whole.GetValue(effect.Context()), c.Whole);
        EXPECT_EQ(sum.A.IsConnected() || sum.B.IsConnected() || sum.Whole.IsConnected(), c.IsConnected);
        // Compared after the reads, so the list covers what was logged by loading and by reading.
        EXPECT_EQ(log.Lines(), c.Messages);
    }
}

TEST_F(Ports, PushSignals)
{
    // Each row starts with "hit.Start", because that input is triggered by hand whatever the edges
    // are. A While input fed by a plain trigger begins and ends at once; fed by Contact it ends
    // only when Contact finishes that entity. An edge between ports with and without an entity is
    // refused, except that Interrupt accepts OnHit.
    struct
    {
        const char* Edges;
        Lines Calls;
        Lines Messages;
    } cases[] = {
        {R"("hit.OnStart -> a.Start", "hit.OnStart -> b.Interrupt")", {"hit.Start", "a.Start", "b.Interrupt"}, {}},
        // in the order of the edges
        {R"("hit.OnHit -> b.Hit", "hit.OnHit -> a.Hit")", {"hit.Start", "b.Hit 1:1", "a.Hit 1:1"}, {}},
        {R"("hit.OnHit -> a.While")", {"hit.Start", "a.Begin 1:1", "a.End 1:1"}, {}},
        {R"("hit.OnHit -> a.Interrupt")", {"hit.Start", "a.Interrupt"}, {}},
        {R"("hit.Contact -> a.While")", {"hit.Start", "a.Begin 1:1", "a.Begin 2:1", "a.End 1:1"}, {}},
        // two ports are called OnStart: the part's own needs its name
        {R"("hit.Hitter.OnStart -> a.Start")", {"hit.Start", "a.Start"}, {}},
        {R"("hit.OnHit -> a.Start")",
         {"hit.Start"},
         {"Error: [Trying to connect edge from ActionInputPort to TriggerOutputPort in Hit  ]"}},
        {R"("hit.OnStart -> a.Hit")",
         {"hit.Start"},
         {"Error: [Trying to connect edge from TriggerInputPort to ActionOutputPort in Hit  ]"}},
        {R"("hit.Contact -> a.Deaf")",
         {"hit.Start"},
         {"Error: [Fatal error: TriggeredDelegate callback was not bound in Node Hit  a! See Bind() method]"}},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Edges);
        RecordedLog log;
        // SetUp runs once per test and not per case, so the list is emptied here again.
        Calls.clear();
        auto& graph = _files.Load("Graph", R"("Nodes": { "hit": { "$type": "HitNode" }, "a": { "$type": "HitNode" },
            "b": { "$type": "HitNode" } }, "Edges": [ )" +
                                               std::string(c.Edges) + " ]");
        auto& hit = NodeOf<HitNode>(graph, "hit");
        RunningEffect effect(graph);
        auto context = effect.Context();
        // The same six signals are sent in each case; the edges alone decide which of them another
        // node hears.
        hit.Start.OnTriggered.Invoke(context);
        hit.Hitter.OnHit.Invoke(context, {1, 1});
        hit.Hitter.OnStart.Invoke(context);
        hit.Contact.Start(context, {1, 1});
        hit.Contact.Start(context, {2, 1});
        // Entity 2:1 is left unfinished, which is why no row expects "a.End 2:1".
        hit.Contact.Finish(context, {1, 1});
        EXPECT_EQ(Calls, c.Calls);
        EXPECT_EQ(log.Lines(), c.Messages);
    }
}

TEST_F(Ports, FindEntitiesWithTheirComponents)
{
    // The last node is c. An edge to its Place decides first; without one, the entity comes from
    // whatever started the node, and with neither there is none.
    struct
    {
        const char* Edges;
        const char* Source; // whose entity the last node finds
        Lines Messages;
    } cases[] = {
        // its own entity is never taken
        {"", nullptr, {}},
        {R"("b.OnStart -> c.Start")", "b", {}},
        // the echo has none, so its starter's is taken
        {R"("a.OnStart -> echo.Start", "echo.OnStart -> c.Start")", "a", {}},
        {R"("b.OnStart -> c.Start", "a.Self -> c.Place")", "a", {}},
        {R"("a.Unknown -> c.Place")",
         "a",
         {"Error: [ComponentInputPort]: Can't find an exposed component TransformComponent in Node Hit  a"}},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Edges);
        RecordedLog log;
        auto& graph = _files.Load("Graph", R"("Nodes": { "a": { "$type": "HitNode" }, "b": { "$type": "HitNode" },
            "c": { "$type": "HitNode" }, "echo": { "$type": "EchoNode" } }, "Edges": [ )" +
                                               std::string(c.Edges) + " ]");
        RunningEffect effect(graph);
        // The echo node is left out, as it has no Target to set.
        for (auto* guid : {"a", "b", "c"})
        {
            // Taken by reference, so this assignment sets the node's own Target, which its Self
            // and Unknown outputs return.
            auto& target = NodeOf<HitNode>(graph, guid).Target = effect.EntityManager().CreateEntity();
            // The first letter of the guid serves as x, so the position tells whose component was
            // found: 97 for "a", 98 for "b".
            effect.EntityManager().Add(target, TransformComponent({guid[0], 0}, 0));
        }
        auto& place = NodeOf<HitNode>(graph, "c").Place;
        auto [entity, transform] = place.GetValue(effect.Context());
        EXPECT_EQ(entity, c.Source ? NodeOf<HitNode>(graph, c.Source).Target : Entity::Null);
        EXPECT_EQ(transform.Position.x, c.Source ? c.Source[0] : 0);
        // An entity found through the starter doesn't make the port connected; only an edge of its
        // own does.
        EXPECT_EQ(place.IsConnected(), std::string_view(c.Edges).contains("c.Place"));
        EXPECT_EQ(log.Lines(), c.Messages);

        effect.EntityManager().DestroyAllEntities();
        // The nodes still hold their old Target values here, so this shows that an entity that no
        // longer exists is not handed out.
        EXPECT_EQ(place.GetValue(effect.Context()).first, Entity::Null);
    }
}

TEST_F(Ports, TakeTheirPlaceFromWhatStartedTheirNode)
{
    struct
    {
        const char* Starter;
        const char* Edges;
        // Name of the output that ParentTransform is expected to pick.
        const char* Source;
    } cases[] = {
        {"ConvertTriggerToActionNode", R"("starter.OnFirstTrigger -> place.Start")", "Target"},
        // a request for an actor is no place, so that of its own starter is taken
        {"ActorSpawnNode", R"("start.OnStart -> starter.Start", "starter.OnStart -> place.Start")", "Effect"},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Starter);
        auto& graph = _files.Load("Graph", R"("Nodes": { "start": { "$type": "EffectNode" },
            "place": { "$type": "GetPositionNode" }, "starter": { "$type": ")" +
                                               std::string(c.Starter) + R"(" } }, "Edges": [ )" + c.Edges + " ]");
        // No effect is running: the match is already there once the graph is loaded.
        auto* source = NodeOf<GetPositionNode>(graph, "place").Transform.ParentTransform.TryGetMatchingOutput();
        // Ends the whole test, not just this case, because the next line needs the pointer.
        ASSERT_TRUE(source);
        EXPECT_EQ(source->Name(), c.Source);
    }
}

TEST_F(Ports, ReadAConfigFromTheFile)
{
    // Has to be loaded first, so that the file is in the folder when the second graph refers to it
    // by name.
    _files.Load("Spark", R"("Nodes": {})");
    auto& graph = _files.Load("Graph", R"("Nodes": { "hit": { "$type": "HitNode", "Effect": "Spark" } })");
    RunningEffect effect(graph);
    auto* config = NodeOf<HitNode>(graph, "hit").Effect.GetValue(effect.Context());
    ASSERT_TRUE(config);
    EXPECT_EQ(config->Name(), "Spark");
    EXPECT_TRUE(_files.Faults.empty());
}

}
