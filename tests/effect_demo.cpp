// Runs an effect in an empty battle and prints, tick by tick, which outputs of its nodes are invoked and how many
// entities it has. Outputs of other effects that it starts come with the name of their graph.
//
//   effect_demo content/Preloaded/Config/Effects/DelayedBurst.asset [--ticks 20] [--altar]
//   effect_demo content/Preloaded/Config/Abilities/ArrowVolley.asset [--ticks 20]
//   effect_demo --all [--ticks 20]
//   effect_demo --nodes
//
// An ability runs its effect, with its own values in place of the graph's. With --altar an altar runs the graph, else a
// caster with one of three targets as his aim. --all runs all graphs, one after another. --nodes lists all classes of
// nodes with their places in the menu and their ports.

#include "battle/abilities/nodes/node_menu.h"
#include "battle/foundation/components/movement_components.h"
#include "config/resources/resource_provider.h"
#include "start_up.h"
#include "tests/battle/abilities/effect_battle.h"

#include <cstdio>
#include <cstdlib>

using namespace Mechanic::Battle;
using namespace Impl::Shared::Graph;
using Impl::Shared::Component::Effect::EffectComponent;
using Impl::Shared::Component::Effect::StaticEffectSpawner;
using Impl::Shared::Configs::AbilityConfig;
using Impl::Shared::Configs::EffectConfig;
using Lib::Engine::Resources::ResourceProvider;

namespace
{

struct Options
{
    std::string Path;
    int Ticks = 20;
    bool IsAltar = false;
    bool RunsAll = false;
    bool ListsNodes = false;
};

bool Read(Options& options, int count, char** arguments)
{
    for (int i = 1; i < count; ++i)
    {
        std::string argument = arguments[i];
        if (argument == "--nodes")
            options.ListsNodes = true;
        else if (argument == "--altar")
            options.IsAltar = true;
        else if (argument == "--all")
            options.RunsAll = true;
        else if (argument == "--ticks" && i + 1 < count)
            options.Ticks = std::atoi(arguments[++i]);
        else if (!argument.starts_with("--") && options.Path.empty())
            options.Path = argument;
        else
            return false;
    }
    return options.ListsNodes || options.RunsAll != !options.Path.empty();
}

void PrintPorts(const char* kind, const auto& ports)
{
    if (ports.empty())
        return;
    std::printf("  %s", kind);
    for (auto* port : ports)
        std::printf(" %s%s%s", port->Part ? port->Part->Name : "", port->Part ? "." : "",
                    std::string(port->Name()).c_str());
    std::printf("\n");
}

void ListNodes()
{
    int count = 0;
    for (auto* type : Lib::Engine::Types().All())
    {
        auto node = NodeConfig::CreateFromType(*type, {0, 0});
        if (!node || type == &Lib::Engine::TypeOf<NodeConfig>())
            continue;
        EffectConfig graph;
        auto& added = graph.AddNode(std::move(node));
        std::printf("%s (%s)\n", type->Name.c_str(), std::string(MenuTitleOf(*type)).c_str());
        PrintPorts("in: ", added.InputPorts);
        PrintPorts("out:", added.OutputPorts);
        ++count;
    }
    std::printf("%d node classes\n", count);
}

// "content/Preloaded/Config/Effects/Spark.asset" or "Config/Effects/Spark"
template <class T>
T* Find(std::string path)
{
    constexpr std::string_view folder = "Preloaded/";
    constexpr std::string_view ending = ".asset";
    if (auto place = path.find(folder); place != path.npos)
        path.erase(0, place + folder.size());
    if (path.ends_with(ending))
        path.resize(path.size() - ending.size());
    return ResourceProvider::Instance().FindAtPath<T>(path);
}

void Run(const EffectConfig& graph, const AbilityConfig* ability, const Options& options)
{
    Testing::EffectBattle battle;
    auto& entities = battle.World.EntityManager();
    for (auto* other : ResourceProvider::Instance().Resources<EffectConfig>())
        battle.Watch(*other, other == &graph ? "" : other->Name() + ".");

    // who concentrates needs them
    entities.Add<Impl::Shared::Component::Movement::ActionPermissions>(battle.Caster);
    auto aim = battle.CreateActor();
    battle.CreateActor();
    battle.CreateActor();
    if (options.IsAltar)
        entities.Add(battle.CreateActor(), StaticEffectSpawner{ResourceId<EffectConfig>::GetId(&graph)});
    else
        battle.Start(graph, aim, ability);

    for (int tick = 0; tick < options.Ticks; ++tick)
        if (auto line = battle.Tick(); !line.empty())
            std::printf("tick %d:%s (%d entities)\n", tick, line.c_str(), battle.EntityCount());
    std::printf("%d effect entities left\n", battle.EntityCount());
}

}

int main(int count, char** arguments)
{
    Options options;
    if (!Read(options, count, arguments))
    {
        std::fprintf(stderr, "usage: effect_demo GRAPH|ABILITY|--all [--ticks N] [--altar] | effect_demo --nodes\n");
        return 2;
    }

    StartProgram(count, arguments);
    if (options.ListsNodes)
        return ListNodes(), 0;

    StartGameContent("content");
    if (!LoadGameConfigs())
        return 1;
    if (options.RunsAll)
    {
        for (auto* graph : ResourceProvider::Instance().Resources<EffectConfig>())
        {
            std::printf("%s\n", graph->Name().c_str());
            Run(*graph, nullptr, options);
        }
        return 0;
    }

    auto* ability = Find<AbilityConfig>(options.Path);
    auto* graph = ability ? ability->Effect.Config() : Find<EffectConfig>(options.Path);
    if (!graph)
    {
        std::fprintf(stderr, "effect_demo: no effect graph or ability with one: %s\n", options.Path.c_str());
        return 1;
    }
    Run(*graph, ability, options);
}
