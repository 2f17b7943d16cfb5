/*
 * Tests a bag of named, typed parameters and the graph node that reads them. One test edits a bag
 * while watching its change events and the log, one reads and sets single parameters through
 * fitting and unfitting types, and the last loads a graph from JSON and reads its nodes' ports in
 * effects with and without an ability. There a name is looked up in the ability first and in the
 * graph after that. A name found in neither, or found in the ability with the wrong type, leaves
 * an error in the log.
 */
#include "battle/abilities/effects/ab_config_parameter.h"
#include "battle/abilities/nodes/values/parameter_node.h"
#include "engine/assets/load_hooks.h"
#include "tests/battle/abilities/graph_types.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

#include <optional>

using Lib::NodeGraph::Parameter;
using Lib::NodeGraph::ParameterBag;
using Lib::NodeGraph::ParameterBagChanges;

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

namespace
{

using Configs::EffectConfig;
using Lines = std::vector<std::string>;

class Parameters : public testing::Test
{
protected:
    static void SetUpTestSuite() { AddTypes(); }

    GraphFiles _files;
};

// A call that throws no CastError yields an empty message, which matches none of the expected
// texts, so a missing exception fails the test as well. Exceptions of other types pass through.
std::string MessageOf(const std::function<void()>& call)
{
    try
    {
        call();
    }
    catch (const Lib::Engine::CastError& error)
    {
        return error.Message();
    }
    return "";
}

}

TEST_F(Parameters, GetFreeNames)
{
    RecordedLog log;
    ParameterBag bag;
    Lines changes;
    bag.OnParameterChanged.Add([&](const ParameterBagChanges& change) {
        // The parameter in this pair may be dereferenced only in the last branch, once an added
        // and a removed one are ruled out; the second half is the old name.
        auto& [renamed, before] = change.RenamedParameter;
        changes.push_back(change.AddedParameter     ? "+" + change.AddedParameter->Name()
                          : change.RemovedParameter ? "-" + change.RemovedParameter->Name()
                                                    : before + ">" + renamed->Name());
    });
    bag.AddOrSetParameter("Speed", 1.5f);
    // The name exists by now, so this replaces the value and sends no change: "+Speed" occurs once
    // in the list below.
    bag.AddOrSetParameter("Speed", 2.5f);
    auto& type = *Lib::Engine::TypePointer<int>;
    // A taken name gets the next free number, appended to the whole name asked for. So "Speed"
    // becomes "Speed 1" and "Speed 2", while "Speed 1" becomes "Speed 1 1" and not "Speed 3".
    EXPECT_EQ(bag.AddParameter("Speed", type), "Speed 1");
    EXPECT_EQ(bag.AddParameter("Speed", type), "Speed 2");
    EXPECT_EQ(bag.AddParameter("Speed 1", type), "Speed 1 1");
    // The parameter's own name counts as taken too, and 1 and 2 are in use, which leaves "Speed
    // 3".
    EXPECT_EQ(bag.RenameParameter("Speed", "Speed"), "Speed 3");
    // Nothing is called "Speed" any more: the old name comes back, the error checked below is
    // logged and no change is sent.
    EXPECT_EQ(bag.RenameParameter("Speed", "Power"), "Speed");
    bag.RemoveParameter(*bag.TryGetParameter("Speed 2"));
    EXPECT_EQ(bag.GetNames(), (Lines{"Speed 1", "Speed 1 1", "Speed 3"}));
    // The value set before the rename is kept. "Speed 1" exists as well but holds an int, so
    // asking for it as a float parameter finds nothing.
    EXPECT_EQ(bag.TryGetParameter<Parameter<float>>("Speed 3")->GetValue<float>(), 2.5f);
    EXPECT_FALSE(bag.TryGetParameter<Parameter<float>>("Speed 1"));
    EXPECT_EQ(changes, (Lines{"+Speed", "+Speed 1", "+Speed 2", "+Speed 1 1", "Speed>Speed 3", "-Speed 2"}));
    EXPECT_EQ(log.Lines(), Lines{"Error: [ParameterBag]: parameter Speed not found!"});
    EXPECT_THROW(bag.AddOrSetParameter("Small", short(1)), Lib::Engine::KeyNotFoundError);
}

TEST_F(Parameters, AreReadAndSetByType)
{
    using MaybeFloat = std::optional<float>;
    Parameter<float> number("number");
    Parameter<MaybeFloat> maybe("maybe"), other("other");

    number.SetValue(MaybeFloat(2));
    EXPECT_EQ(number.GetValue<MaybeFloat>(), 2);
    EXPECT_EQ(maybe.GetValue<MaybeFloat>(), std::nullopt);
    maybe.SetValue(3.f);
    EXPECT_EQ(maybe.GetValue<float>(), 3);
    // Takes over the empty state of the other parameter. An empty optional passed directly is
    // refused, as the fourth case below shows.
    maybe.SetValue(other);
    EXPECT_EQ(maybe.GetValue<MaybeFloat>(), std::nullopt);

    // These calls run in the loop and see the optional parameter as it is by then, which is empty.
    // That is why reading it as a plain float throws here, although it worked while it held 3.
    struct
    {
        std::function<void()> Call;
        const char* Message;
    } cases[] = {
        {[&] { number.GetValue<int>(); }, "Trying to get parameter of type int, but it is of type float"},
        {[&] { number.SetValue(1); }, "Trying to set parameter of type int, but it is of type float"},
        {[&] { maybe.GetValue<float>(); }, "Trying to get parameter of type float, but it is of type float?"},
        {[&] { maybe.SetValue(MaybeFloat()); }, "Trying to set parameter of type float?, but it is of type float?"},
        {[&] { ABConfigParameter<EffectConfig>().GetValue<Lib::NodeGraph::GraphConfig*>(); },
         "Trying to get parameter of type GraphConfig, but it is of type EffectConfig"},
    };
    for (auto& c : cases)
        EXPECT_EQ(MessageOf(c.Call), c.Message);
}

TEST_F(Parameters, OfTheAbilityComeBeforeThoseOfTheGraph)
{
    auto& spark = _files.Load("Spark", R"("Nodes": {})");
    auto& graph = _files.Load("Graph", R"(
        "Parameters": {
            "both": { "$type": "Parameter<float>", "_value": 1 },
            "graph": { "$type": "Parameter<float>", "_value": 2 },
            "mistyped": { "$type": "Parameter<float>", "_value": 3 },
            "effect": { "$type": "Parameter<EffectConfig>", "_value": "Spark" } },
        "Nodes": {
            "both": { "$type": "ParameterNode", "_impl": { "$type": "ParameterImpl<float>", "_parameterName": "both" } },
            "graph": { "$type": "ParameterNode", "_impl": { "$type": "ParameterImpl<float>", "_parameterName": "graph" } },
            "mistyped": { "$type": "ParameterNode",
                "_impl": { "$type": "ParameterImpl<float>", "_parameterName": "mistyped" } },
            "none": { "$type": "ParameterNode", "_impl": { "$type": "ParameterImpl<float>", "_parameterName": "none" } },
            "effect": { "$type": "ParameterNode",
                "_impl": { "$type": "ParameterImpl<EffectConfig>", "_parameterName": "effect" } },
            "new": { "$type": "ParameterNode" },
            "sum": { "$type": "SumNode" } },
        "Edges": [ "both.Value -> sum.A" ])");
    // The node without an _impl and the one that names an undeclared parameter are no faults at
    // load time; the latter is reported when it is read.
    EXPECT_EQ(_files.Faults, Lines{});
    // stored before such configs had variants
    EXPECT_TRUE(graph.Parameters.TryGetParameter<ABConfigParameter<EffectConfig>>("effect"));

    auto ability = Lib::Engine::MakeAsset<Configs::AbilityConfig>("Ability");
    // 10.f makes a float parameter and the plain 10 an int one, which clashes with the graph's
    // float of the same name.
    ability->Parameters.AddOrSetParameter("both", 10.f);
    ability->Parameters.AddOrSetParameter("mistyped", 10);

    // The unnamed pointer is never read and may be null; it only lets T be deduced. The reference
    // cast throws if the port carries another type.
    auto read = [&]<class T>(const EffectContext& context, std::string_view guid, T*) {
        return dynamic_cast<DataOutputPort<T>&>(*NodeOf<ParameterNode>(graph, guid).OutputPorts.at(0))
            .GetValue(context);
    };
    float* number = nullptr;
    struct
    {
        const char* Node;
        float WithAbility;
        float Alone;
        Lines Messages;
    } cases[] = {
        {"both", 10, 1, {}},
        {"graph", 2, 2, {}},
        {"mistyped", 3, 3, {"Error: [ParameterImpl]: Parameter mistyped expected to be of type float but is int"}},
        {"none",
         0,
         0,
         {"Error: [ParameterImpl]: Parameter not found none for effect Graph (EffectConfig)",
          "Error: [ParameterImpl]: Parameter not found none for effect Graph (EffectConfig)"}},
    };
    for (auto& c : cases)
    {
        // One log takes both reads, the one without an ability first. "mistyped" fails only
        // against the ability's int and falls back to the graph's 3, hence one line; "none" is
        // missing both times, hence two lines and 0.
        RecordedLog log;
        RunningEffect alone(graph);
        EXPECT_EQ(read(alone.Context(), c.Node, number), c.Alone) << c.Node;
        RunningEffect effect(graph, ability.get());
        EXPECT_EQ(read(effect.Context(), c.Node, number), c.WithAbility) << c.Node;
        EXPECT_EQ(log.Lines(), c.Messages);
    }
    RunningEffect effect(graph, ability.get());
    // The edge hands on the ability's 10 rather than the graph's 1; no edge supplies the remaining
    // 1.
    EXPECT_EQ(NodeOf<SumNode>(graph, "sum").Sum.GetValue(effect.Context()), 11);
    EXPECT_EQ(read(effect.Context(), "effect", static_cast<EffectConfig**>(nullptr))->Name(), spark.Name());

    // an author chooses a parameter; the node gets its port
    auto& chosen = NodeOf<ParameterNode>(graph, "new");
    EXPECT_TRUE(chosen.OutputPorts.empty());
    chosen.SetParameterName("graph");
    EXPECT_EQ(read(effect.Context(), "new", number), 2);
    EXPECT_EQ(chosen.DisplayName(), "float | graph");
    // A blank name takes the port away again.
    chosen.SetParameterName(" ");
    EXPECT_TRUE(chosen.OutputPorts.empty());
}

}
