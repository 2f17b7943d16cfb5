/*
 * Checks graphs as a whole: how their nodes are sorted, what survives saving, and how the links
 * follow edits. Graphs are loaded from texts, and their structure is judged by the order of
 * EcsNodes and by the calls heard when the node "start" is triggered. That makes a wrong link
 * visible as a missing, extra or misplaced call.
 */
#include "tests/battle/abilities/graph_types.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

namespace
{

using Lib::NodeGraph::GraphChanges;
using Lines = std::vector<std::string>;

// One start leads to a and b, and a leads to c, which interrupts a. That last edge points back,
// yet it doesn't count as a loop.
constexpr const char* Branches = R"(
    "Nodes": { "start": { "$type": "EchoNode" }, "a": { "$type": "EchoNode", "CustomName": "first" },
        "b": { "$type": "EchoNode" }, "c": { "$type": "EchoNode" } },
    "Edges": [ "start.OnStart -> a.Start", "start.OnStart -> b.Start", "a.OnStart -> c.Start", "c.OnStart -> a.Interrupt" ])";

class Graphs : public testing::Test
{
protected:
    static void SetUpTestSuite() { AddTypes(); }

    void SetUp() override { Calls.clear(); }

    // Clears the list first and returns a copy, so the results of two runs can be compared with
    // each other.
    Lines Start(Configs::EffectConfig& graph)
    {
        Calls.clear();
        RunningEffect effect(graph);
        NodeOf<EchoNode>(graph, "start").Start.OnTriggered.Invoke(effect.Context());
        return Calls;
    }

    GraphFiles _files;
};

Lines Order(const Configs::EffectConfig& graph)
{
    Lines order;
    for (auto* node : graph.EcsNodes)
        order.push_back(dynamic_cast<NodeConfig&>(*node).Guid());
    return order;
}

}

TEST_F(Graphs, NumberTheirNodesAlikeAfterSavingAndLoading)
{
    auto& graph = _files.Load("Graph", Branches);
    // Sorting puts a starter before what it starts, but b may stand before a. Calls follow the
    // edges instead, so a and all that it leads to are heard before b.
    EXPECT_EQ(Order(graph), (Lines{"start", "b", "a", "c"}));
    EXPECT_EQ(Start(graph), (Lines{"start.Start", "a.Start", "c.Start", "a.Interrupt", "b.Start"}));

    auto text = _files.TextOf("Graph");
    GraphFiles copies;
    // Load adds "$type" and the braces itself, so everything up to the first comma and the last
    // brace is cut off. This relies on "$type" being the first member in the text.
    auto members = text.substr(text.find(',') + 1);
    auto& copy = copies.Load("Graph", members.substr(0, members.rfind('}')));
    EXPECT_EQ(copies.Faults, Lines{});
    EXPECT_EQ(Order(copy), Order(graph));
    EXPECT_EQ(Start(copy), Start(graph));
    EXPECT_EQ(copies.TextOf("Graph"), text);
}

TEST_F(Graphs, StayDisabledWithALoop)
{
    auto& graph = _files.Load("Graph", R"("Nodes": { "a": { "$type": "EchoNode" }, "b": { "$type": "EchoNode" } },
        "Edges": [ "a.OnStart -> b.Start", "b.OnStart -> a.Start" ])");
    EXPECT_FALSE(graph.IsEnabled());
    // The next check reads the first fault, so an empty list has to stop the test here.
    ASSERT_EQ(_files.Faults.size(), 1);
    EXPECT_NE(_files.Faults[0].find("Found a loop! Can't sort a graph with loops"), std::string::npos);
}

TEST_F(Graphs, DropWhatDoesNotFit)
{
    auto& graph = _files.Load("Graph", Branches);
    // Counted before the two bad nodes are added, so an equal count at the end shows that just
    // those are gone.
    auto count = graph.Nodes.Count();
    RecordedLog log;
    graph.Nodes.Add("lost", NodeConfig::CreateFromType<EchoNode>({0, 0}));
    // The node has a guid of its own that differs from its key. It is read now because OnEnable
    // removes the node.
    auto guid = graph.Nodes.At("lost")->Guid();
    graph.Nodes.Add("none", nullptr);
    // Enabling again makes the graph check its nodes, including those added since the load.
    graph.OnEnable();
    EXPECT_EQ(log.Lines(), (Lines{"Error: Removing null node none",
                                  "Error: Removing invalid node with a wrong guid lost, Node Echo  " + guid}));
    EXPECT_EQ(graph.Nodes.Count(), count);
}

TEST_F(Graphs, AreLinkedAnewByEachEditAfterTheirUsersWereTold)
{
    auto& graph = _files.Load("Graph", Branches);
    Lines seen;
    // Called before the links are rebuilt: when a is removed, the list still has all 4 nodes.
    graph.OnGraphChanges.Add([&](const GraphChanges& change) {
        // node numbers still fit
        seen.push_back((change.RemovedNode ? "removed " + change.RemovedNode->Guid() : "edge") + ", " +
                       std::to_string(graph.EcsNodes.size()) + " nodes");
    });

    auto& b = NodeOf<EchoNode>(graph, "b");
    auto* edge = graph.Connect(b.Interrupt, NodeOf<EchoNode>(graph, "c").OnStart, true);
    ASSERT_TRUE(edge);
    EXPECT_EQ(edge->Guid, "c.OnStart -> b.Interrupt");
    // The new edge runs from c, which is reached through a, so b is interrupted before start gets
    // to its second edge and starts it.
    EXPECT_EQ(Start(graph), (Lines{"start.Start", "a.Start", "c.Start", "a.Interrupt", "b.Interrupt", "b.Start"}));

    RecordedLog log;
    graph.RemoveNode(NodeOf<EchoNode>(graph, "a"));
    // Without a nothing starts c any more, so the edge from c to b stays silent.
    EXPECT_EQ(Start(graph), (Lines{"start.Start", "b.Start"}));
    EXPECT_EQ(seen, (Lines{"edge, 4 nodes", "removed a, 4 nodes"}));
    EXPECT_EQ(log.Lines().size(), 3); // one for each of its edges

    // The first edge left is the one from start to b, so nothing but start itself is heard
    // afterwards.
    graph.Disconnect(*graph.Edges.front());
    EXPECT_EQ(Start(graph), Lines{"start.Start"});

    // an input for one edge loses the one that it has
    auto& c = NodeOf<EchoNode>(graph, "c");
    graph.Connect(b.Start, c.OnStart, true);
    // Replaces the edge from c. Since c is never started here, hearing b proves that the newer
    // edge is the one that stayed.
    graph.Connect(b.Start, NodeOf<EchoNode>(graph, "start").OnStart, true);
    EXPECT_EQ(b.Start.GetEdges().size(), 1);
    EXPECT_EQ(Start(graph), (Lines{"start.Start", "b.Start"}));
}

}
