/*
 * Loads graphs of one or a few nodes from text and checks what they compute or pass on. For value
 * nodes ValueOf reads the first output as a number, while a recorded log gives away an input that
 * was read needlessly. For IfNode a HitNode fires into it, and the shared Calls shows which branch
 * was reached; the last test changes its type after loading. Each test calls AddTypes first and so
 * can run alone.
 */
#include "battle/abilities/nodes/flow/if_node.h"
#include "tests/battle/abilities/graph_types.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

#include <cmath>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

namespace
{

// What the node's first output gives, whatever its type: yes is 1, and no value is -1.
float ValueOf(const NodeConfig& node, const EffectContext& context)
{
    // The port types are tried one after another. The last cast is to a reference and throws if
    // none of the four fits, just as at throws for a node without outputs.
    auto* port = node.OutputPorts.at(0);
    if (auto* flag = dynamic_cast<DataOutputPort<bool>*>(port))
        return flag->GetValue(context);
    if (auto* whole = dynamic_cast<DataOutputPort<int>*>(port))
        return static_cast<float>(whole->GetValue(context));
    if (auto* power = dynamic_cast<DataOutputPort<std::optional<float>>*>(port))
        return power->GetValue(context).value_or(-1);
    return dynamic_cast<DataOutputPort<float>&>(*port).GetValue(context);
}

}

TEST(ValueNodes, Compute)
{
    AddTypes();
    struct
    {
        // Some rules the cases pin down: LerpNode keeps T between 0 and 1, Round takes 2.5 to the
        // even 2, and floats near 1000 count as equal when 0.0005 apart but not when 0.01 apart.
        const char* Node;
        // Compared exactly. 16777217 is one more than a float can tell from 16777216, so whole
        // numbers have to be compared as such. 1e20 stops at the largest int, 2147483647, which
        // becomes 2147483648 as a float. ClampNode looks at Min first: 3 is below 5 and gives 5,
        // while 7 isn't, but exceeds 1 and gives 1.
        float Expected;
        // takes its value from a parameter that doesn't exist, so a read leaves a line in the log
        const char* UnreadInput = nullptr;
    } cases[] = {
        {R"("AndNode", "A": true, "B": true)", 1},
        {R"("AndNode", "A": false)", 0, "B"},
        {R"("OrNode", "A": false, "B": true)", 1},
        {R"("OrNode", "A": true)", 1, "B"},
        {R"("RandomNode", "Probability": 0)", 0},
        {R"("RandomNode", "Probability": 1.1)", 1},

        {R"("CompareIntNode", "ValueA": 3, "ValueB": 3, "Type": "<=")", 1},
        {R"("CompareIntNode", "ValueA": 3, "ValueB": 3, "Type": "<")", 0},
        {R"("CompareIntNode", "ValueA": 16777217, "ValueB": 16777216, "Type": ">")", 1},
        // as good as equal
        {R"("CompareFloatNode", "ValueA": 1000.0005, "ValueB": 1000, "Type": "==")", 1},
        {R"("CompareFloatNode", "ValueA": 1000.0005, "ValueB": 1000, "Type": ">")", 0},
        {R"("CompareFloatNode", "ValueA": 1000.0005, "ValueB": 1000, "Type": "<=")", 1},
        {R"("CompareFloatNode", "ValueA": 1000.01, "ValueB": 1000, "Type": ">")", 1},
        {R"("CompareFloatNode", "Type": "==")", 1},

        {R"("IfFloatNode", "Input": true, "TrueValue": 1.5)", 1.5, "FalseValue"},
        {R"("IfIntNode", "Input": false, "FalseValue": 2)", 2, "TrueValue"},

        {R"("SubtractNode", "A": 5, "B": 2)", 3},
        {R"("DivideNode", "A": 1, "B": 0)", INFINITY},
        {R"("DurationCalcNode", "Speed": 4, "Distance": 2)", 0.5},
        {R"("MinNode", "A": 5, "B": 2)", 2},
        {R"("MaxNode", "A": 5, "B": 2)", 5},
        {R"("LerpNode", "A": 2, "B": 4, "T": 0.25)", 2.5},
        {R"("LerpNode", "A": 2, "B": 4, "T": 1.5)", 4},
        {R"("LerpNode", "A": 2, "B": 4, "T": -1)", 2},
        {R"("ClampNode", "Value": 3, "Min": 5, "Max": 1)", 5},
        {R"("ClampNode", "Value": 7, "Min": 5, "Max": 1)", 1},

        {R"("ConvertToIntNode", "Input": -0.5, "Type": "Floor")", -1},
        {R"("ConvertToIntNode", "Input": -0.5, "Type": "Ceil")", 0},
        {R"("ConvertToIntNode", "Input": 2.5, "Type": "Round")", 2},
        {R"("ConvertToIntNode", "Input": 1e20, "Type": "Floor")", 2147483648.0f},
        {R"("ConvertToFloatNullableNode", "Input": 0)", 0},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.Node);
        GraphFiles files;
        std::string text = R"("Nodes": { "node": { "$type": )" + std::string(c.Node) + " }";
        if (c.UnreadInput)
        {
            // The parameter's type has to fit the port it is wired to. Nodes other than the two
            // named here get a bool, so an unread input of another type needs its own branch.
            auto type = std::string_view(c.Node).contains("IfFloat") ? "float"
                        : std::string_view(c.Node).contains("IfInt") ? "int"
                                                                     : "bool";
            // The three closing braces end _impl, missing and Nodes.
            text += R"(, "missing": { "$type": "ParameterNode", "_impl": { "$type": "ParameterImpl<)" +
                    std::string(type) + R"(>" } } }, "Edges": [ "missing.Value -> node.)" + c.UnreadInput + "\" ]";
        }
        else
            text += " }";

        // Stands before the loading, so a line logged there fails the case as well.
        RecordedLog log;
        auto& graph = files.Load("Graph", text);
        RunningEffect effect(graph);
        EXPECT_EQ(ValueOf(*graph.Nodes.At("node"), effect.Context()), c.Expected);
        EXPECT_EQ(log.Lines(), std::vector<std::string>());
        EXPECT_EQ(files.Faults, std::vector<std::string>());
    }
}

TEST(IfNode, PassesOnWhatItWasMadeFor)
{
    AddTypes();
    struct
    {
        const char* If;
        const char* Edges;
        const char* Call;
    } cases[] = {
        {R"("ActionIf", "Flag": true)", R"("hit.OnStart -> if.Invoke", "if.True -> yes.Start", "if.False -> no.Start")",
         "yes.Start"},
        {R"("TriggerIf", "Flag": false)", R"("hit.OnHit -> if.Invoke", "if.True -> yes.Hit", "if.False -> no.Hit")",
         "no.Hit 5:1"},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(c.If);
        Calls.clear();
        GraphFiles files;
        auto& graph = files.Load("Graph", R"("Nodes": { "hit": { "$type": "HitNode" }, "yes": { "$type": "HitNode" },
            "no": { "$type": "HitNode" }, "if": { "$type": "IfNode", "_impl": { "$type": )" +
                                              std::string(c.If) + R"( } } }, "Edges": [ )" + c.Edges + " ]");
        RunningEffect effect(graph);
        auto& hit = NodeOf<HitNode>(graph, "hit");
        // Both ports fire in either case, but only one of them is wired to the IfNode, so exactly
        // one call is expected.
        hit.OnStart.Invoke(effect.Context());
        hit.Hitter.OnHit.Invoke(effect.Context(), {5, 1});
        EXPECT_EQ(Calls, std::vector<std::string>{c.Call});
    }
}

TEST(IfNode, ChangesItsPortsWithItsType)
{
    AddTypes();
    GraphFiles files;
    auto& graph = files.Load("Graph", R"("Nodes": { "if": { "$type": "IfNode" } })");
    auto& node = NodeOf<IfNode>(graph, "if");
    // Without an _impl in the text the node is made for actions.
    EXPECT_EQ(node.GetIfNodeType(), IfNode::ImplType::Action);

    node.SetIfNodeType(IfNode::ImplType::Trigger);
    // Asserted rather than expected, because the lines below index the ports.
    ASSERT_EQ(node.InputPorts.size(), 2u);
    EXPECT_EQ(node.InputPorts[0]->Name(), "Flag");
    EXPECT_TRUE(dynamic_cast<TriggerInputPort*>(node.InputPorts[1]));
}

}
