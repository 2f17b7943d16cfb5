// What the ports of effect graphs cost, and effects that run.

#include "battle/abilities/effects/action_ports.h"
#include "battle/abilities/effects/data_ports.h"
#include "battle/abilities/effects/effect_config.h"
#include "battle/abilities/nodegraph/node_type_info.h"
#include "battle/foundation/component_table/component_table.h"
#include "bench/allocations.h"
#include "bench/bar.h"
#include "engine/assets/load_hooks.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/command_buffer.h"
#include "engine/ecs/structural_changes.h"
#include "tests/support/effect_battle.h"
#include "tests/support/preload.h"

#include <benchmark/benchmark.h>

#include <malloc.h>
#include <memory>
#include <string>
#include <vector>

using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Impl::Shared;
using namespace Mechanic::Battle::Impl::Shared::Graph;
using Lib::Engine::TypeBuilder;

namespace
{

// Measures effect graphs in two ways and prints the results as bars. The first measurements build
// graphs in code, ask them through a context from Environment, and look at pulls, handlers and
// port tables without starting an effect. The later ones write graphs as JSON, load them through
// Preload and run them in an EffectBattle, watching structural changes, tick time and heap. Most
// results are differences of a global counter, so whatever shall not count has to happen before
// its first reading. Types and components are registered before the first graph is made.
constexpr int Hops = 10;

class IncreaseNode final : public NodeConfig
{
public:
    DataInputPort<float> Value;
    DataInputPort<float> Step = 1;
    DataOutputPort<float> Result;

    void OnEnable() override
    {
        // The lambda keeps this, so the node must stay at its address once enabled. With a
        // connected Value the call goes on into the Result of the node before, which makes one
        // pull run down the whole chain.
        Result.Bind([this](const EffectContext& context) { return Value.GetValue(context) + Step.GetValue(context); });
    }
    static void Describe(TypeBuilder<IncreaseNode>& type)
    {
        type.Define<NodeConfig>({FIELD(Value), FIELD(Step), FIELD(Result)});
    }
};

class CountNode final : public NodeConfig
{
public:
    ActionInputPort Count;
    ActionOutputPort OnCount;
    int Counted = 0;

    void OnEnable() override
    {
        // Raising a number is all a handler does, so an allocation seen in MeasureInvoke comes
        // from passing the action on.
        Count.Bind([this](const EffectContext&) { Counted++; });
    }
    static void Describe(TypeBuilder<CountNode>& type) { type.Define<NodeConfig>({FIELD(Count), FIELD(OnCount)}); }
};

// the same without ports
class IStep
{
public:
    virtual ~IStep() = default;
    virtual float GetValue(const EffectContext& context) const = 0;
};
class Step final : public IStep
{
public:
    const IStep* Before = nullptr;
    float Width = 1;

    float GetValue(const EffectContext& context) const override
    {
        // Recursive like the pull it is compared with: ten steps of Width 1 give 10, and the one
        // without Before ends the chain.
        return (Before ? Before->GetValue(context) : 0) + Width;
    }
};

// No effect runs: the nodes here need only a context to hand on.
class Environment final : public ECS::ISystemEnvironment, public Lib::Engine::Resources::IResourceNumbers
{
public:
    // The instance is global, so only one Environment can serve at a time. The graph is kept by
    // reference and has to outlive it.
    explicit Environment(Configs::EffectConfig& graph) : _graph(graph) { SetInstance(this); }
    ~Environment() override { SetInstance(nullptr); }

    EffectContext Context()
    {
        Component::Effect::EffectComponent effect{};
        // Number 1 leads back to the graph, since NumberOf answers 1 and Find returns the graph
        // for whatever number it gets.
        effect.EffectConfig = ResourceId<Configs::EffectConfig>(1);
        return {*this, nullptr, Entity::Null, {}, effect};
    }

    ECS::EntityManager& EntityManager() override { return _entities; }
    ECS::CommandBuffer& PostUpdateCommands() override { return _commands; }
    Lib::Engine::Object& Find(Lib::Engine::Resources::ResourceType&, std::uint16_t) override { return _graph; }
    std::uint16_t NumberOf(Lib::Engine::Resources::ResourceType&, const Lib::Engine::Object&) override { return 1; }

private:
    Configs::EffectConfig& _graph;
    ECS::EntityManager _entities;
    // Built from _entities, which therefore has to stay declared above it.
    ECS::CommandBuffer _commands{_entities};
};

// The cast needs no check, because the node was created from the same T one step earlier.
template <class T>
T& Add(Configs::EffectConfig& graph)
{
    return static_cast<T&>(graph.AddNode(NodeConfig::CreateFromType<T>({0, 0})));
}

void MeasurePull()
{
    auto graph = Lib::Engine::MakeAsset<Configs::EffectConfig>("Pull");
    auto* last = &Add<IncreaseNode>(*graph);
    // Held by pointer, so that the steps keep their addresses when the vector grows; Before points
    // at them.
    std::vector<std::unique_ptr<Step>> steps;
    steps.push_back(std::make_unique<Step>());
    for (int i = 1; i < Hops; ++i)
    {
        auto& next = Add<IncreaseNode>(*graph);
        graph->Connect(next.Value, last->Result, true);
        last = &next;
        steps.push_back(std::make_unique<Step>());
        // The new step is already in the list, so the one before it is at size - 2: with two steps
        // that is index 0.
        steps.back()->Before = steps[steps.size() - 2].get();
    }
    Environment environment(*graph);
    auto context = environment.Context();
    const IStep* lastStep = steps.back().get();

    auto pull = [&] {
        for (int i = 0; i < 1000; ++i)
            benchmark::DoNotOptimize(last->Result.GetValue(context));
    };
    auto call = [&] {
        for (int i = 0; i < 1000; ++i)
        {
            // Makes the compiler forget what it knows of the pointer. Otherwise it could resolve
            // the virtual calls in advance or take them out of the loop, and the comparison would
            // lose its measure.
            benchmark::DoNotOptimize(lastStep);
            benchmark::DoNotOptimize(lastStep->GetValue(context));
        }
    };
    auto [pulls, calls] = FastestCalls(1000, 1, pull, call);
    // Counted after the timing, so that allocations of a first pull are over. The difference
    // covers 1,000 pulls.
    auto before = AllocationCount.load();
    pull();
    PrintBar("effect: allocations of a pull through 10 nodes", double(AllocationCount - before), 0);
    PrintBar("effect: a pull through 10 nodes / 10 virtual calls", pulls / calls, 5);
}

void MeasureInvoke()
{
    auto graph = Lib::Engine::MakeAsset<Configs::EffectConfig>("Invoke");
    auto& source = Add<CountNode>(*graph);
    for (int i = 0; i < 8; ++i)
        graph->Connect(Add<CountNode>(*graph).Count, source.OnCount, true);
    Environment environment(*graph);
    auto context = environment.Context();
    // Read after graph and context are built, which allocate themselves. The handlers have not run
    // before, so a first call is what gets counted.
    auto before = AllocationCount.load();
    source.OnCount.Invoke(context);
    PrintBar("effect: allocations of an action with 8 handlers", double(AllocationCount - before), 0);
}

// The number only makes each instance a class of its own, which needs its own port table.
template <int>
class Numbered final : public NodeConfig
{
public:
    DataInputPort<float> Value;
    static void Describe(TypeBuilder<Numbered>& type) { type.template Define<NodeConfig>({FIELD(Value)}); }
};

template <int... N>
void MeasurePortTables(std::integer_sequence<int, N...>)
{
    (Lib::Engine::Types().Add<Numbered<N>>(), ...);
    // Comes after the last Add, and the graphs are built from the sealed types.
    Lib::Engine::Types().Seal();
    // has the one node that every graph gets
    Configs::EffectConfig().OnEnable();
    // Ten classes in 1,000 graphs make 10,000 nodes, yet the count may rise by 10 only: one table
    // for each class, not for each node.
    auto before = Lib::NodeGraph::CountNodeTypeInfos();
    std::vector<std::unique_ptr<Configs::EffectConfig>> graphs;
    for (int i = 0; i < 1000; ++i)
    {
        graphs.push_back(std::make_unique<Configs::EffectConfig>());
        (graphs.back()->Nodes.Add(std::to_string(N), std::make_unique<Numbered<N>>()), ...);
        graphs.back()->OnEnable();
    }
    PrintBar("effect: port tables of 1,000 graphs with 10 classes",
             double(Lib::NodeGraph::CountNodeTypeInfos() - before), sizeof...(N));
}

// The text goes into the JSON as it is, so it must be a valid number there, such as 0 or 1000.
std::string WaitText(const char* seconds)
{
    return R"({ "$type": "EffectConfig", "Nodes": { "start": { "$type": "EffectNode" },
        "wait": { "$type": "WaitNode", "Lifecycle": { "Duration": )" +
           std::string(seconds) + R"( } } }, "Edges": [ "start.OnStart -> wait.Start" ] })";
}

double SecondsOfTick(const Configs::EffectConfig& graph, int effects)
{
    Testing::EffectBattle battle;
    for (int i = 0; i < effects; ++i)
        battle.Start(graph);
    // Lets the effects start and settle first, so that the tick below shows waiting alone.
    for (int i = 0; i < 5; ++i)
        battle.Tick();

    auto before = AllocationCount.load();
    battle.Tick();
    if (effects == 1000)
        PrintBar("effect: allocations of a tick with 1,000 waiting effects", double(AllocationCount - before), 0);

    return FastestCall(100, 1, [&] { battle.Tick(); });
}

// an effect that starts so many nodes at once
std::string WaitsText(int count)
{
    std::string nodes;
    std::string edges;
    for (int i = 0; i < count; ++i)
    {
        auto name = "wait" + std::to_string(i);
        // The comma can always lead, as the start node stands before. Edges have nothing before
        // them, so theirs begins with the second: for a count of 2, one comma there and two here.
        nodes += ", \"" + name + R"(": { "$type": "WaitNode" })";
        edges += (i ? ", " : "") + ("\"start.OnStart -> " + name + ".Start\"");
    }
    return R"({ "$type": "EffectConfig", "Nodes": { "start": { "$type": "EffectNode" })" + nodes +
           R"( }, "Edges": [ )" + edges + " ] }";
}

void MeasureStart(int nodes)
{
    Preload preload({{"Waits.asset", WaitsText(nodes)}});
    Testing::EffectBattle battle;
    battle.Start(*Preload::Resources().FindAtPath<Configs::EffectConfig>("Waits"));
    // Read after Start, so only the tick counts. The bar grows with the nodes: 11 for one wait,
    // 106 for twenty.
    auto before = ECS::StructuralChanges;
    battle.Tick();
    PrintBar(("effect: structural changes of the first tick with " + std::to_string(nodes) + " waits").c_str(),
             static_cast<double>(ECS::StructuralChanges - before), 5 * nodes + 6);
}

void MeasureRunning()
{
    Preload preload({{"Long.asset", WaitText("1000")}, {"Short.asset", WaitText("0")}});
    auto& longGraph = *Preload::Resources().FindAtPath<Configs::EffectConfig>("Long");
    auto few = SecondsOfTick(longGraph, 1000);
    // Ten times the effects should take about ten times as long; 15 leaves room for caches but not
    // for quadratic growth.
    PrintBar("effect: a tick with 10,000 waiting effects / with 1,000", SecondsOfTick(longGraph, 10000) / few, 15);

    auto& shortGraph = *Preload::Resources().FindAtPath<Configs::EffectConfig>("Short");
    Testing::EffectBattle battle;
    auto runHundred = [&] {
        for (int i = 0; i < 100; ++i)
            battle.Start(shortGraph);
        for (int i = 0; i < 6; ++i)
            battle.Tick();
        // Bytes in use as glibc's allocator counts them, so freed blocks don't show.
        return static_cast<double>(mallinfo2().uordblks);
    };
    // Kinds of entities change places at first, and each kind keeps memory wherever it has been.
    double before = 0;
    // Only the last of the ten readings is kept, after 1,000 effects.
    for (int i = 0; i < 10; ++i)
        before = runHundred();
    double after = 0;
    for (int i = 0; i < 100; ++i)
        after = runHundred();
    PrintBar("effect: heap after 10,000 more effects came and went", after - before, 0, "bytes more than after 1,000");
}

}

int main()
{
    Preload::AddTypes<IncreaseNode, CountNode>();
    RegisterBattleComponents();
    MeasurePull();
    MeasureInvoke();
    // Expands to the numbers 0 to 9, thus to ten classes.
    MeasurePortTables(std::make_integer_sequence<int, 10>());
    MeasureStart(1);
    MeasureStart(20);
    MeasureRunning();
}
