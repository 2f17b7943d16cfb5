// Runs an effect in an empty battle and prints, tick by tick, which outputs of its nodes are invoked and how many
// entities it has. Outputs of other effects that it starts come with the name of their graph.
//
//   effect_demo content/Preloaded/Config/Effects/Beam.asset [--ticks 20] [--altar]
//   effect_demo content/Preloaded/Config/Abilities/ArrowVolley.asset [--ticks 20]
//   effect_demo --all [--ticks 20]
//   effect_demo --nodes
//
// An ability runs its effect, with its own values in place of the graph's. With --altar an altar runs the graph, else a
// caster with one of three targets as his aim. --all runs all graphs, one after another. --nodes lists all classes of
// nodes with their places in the menu and their ports.

#include "battle/abilities/effects/node_menu.h"
#include "battle/foundation/components/movement_components.h"
#include "config/resources/resource_provider.h"
#include "core/basis/command_line_parser.h"
#include "tests/support/content_demo.h"
#include "tests/support/effect_battle.h"

#include <cstdio>

using namespace Mechanic::Battle;
using namespace Impl::Shared::Graph;
using Impl::Shared::Component::Effect::EffectComponent;
using Impl::Shared::Component::Effect::StaticEffectSpawner;
using Impl::Shared::Configs::AbilityConfig;
using Impl::Shared::Configs::EffectConfig;
using Lib::Basis::CommandLineParser;
using Lib::Engine::Resources::ResourceProvider;

namespace
{

void PrintPorts(const char* kind, const auto& ports)
{
    if (ports.empty())
        return;
    std::printf("  %s", kind);
    for (auto* port : ports)
    {
        std::printf(" %s%s%s", port->Part ? port->Part->Name : "", port->Part ? "." : "",
                    std::string(port->Name()).c_str());
        if (auto* instead = port->MemberInfo->OptionalInput)
            std::printf(*instead ? "[optional: %s]" : "[optional]%s", instead);
    }
    std::printf("\n");
    for (auto* port : ports)
        if (auto text = port->Tooltip(); !text.empty())
            std::printf("       %s: %s\n", std::string(port->Name()).c_str(), std::string(text).c_str());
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

void Run(const EffectConfig& graph, const AbilityConfig* ability = nullptr)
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
    if (CommandLineParser::HasArgument("--altar"))
        entities.Add(battle.CreateActor(), StaticEffectSpawner{ResourceId<EffectConfig>::GetId(&graph)});
    else
        battle.Start(graph, aim, ability);

    auto ticks = CommandLineParser::GetUIntArgumentValue("--ticks").value_or(20);
    for (std::uint32_t tick = 0; tick < ticks; ++tick)
        if (auto line = battle.Tick(); !line.empty())
            std::printf("tick %u:%s (%d entities)\n", tick, line.c_str(), battle.EntityCount());
    std::printf("%d effect entities left\n", battle.EntityCount());
}

void RunAll()
{
    for (auto* graph : ResourceProvider::Instance().Resources<EffectConfig>())
    {
        std::printf("%s\n", graph->Name().c_str());
        Run(*graph);
    }
}

void RunFile(const std::string& path)
{
    auto* ability = Find<AbilityConfig>(path);
    auto* graph = ability ? ability->Effect.Config() : Find<EffectConfig>(path);
    if (!graph)
        throw Lib::Engine::ArgumentError("There is no effect graph, and no ability with one: " + path);
    Run(*graph, ability);
}

}

int main(int count, char** arguments)
{
    if (count < 2)
    {
        std::fprintf(stderr, "usage: effect_demo GRAPH|ABILITY|--all [--ticks N] [--altar] | effect_demo --nodes\n");
        return 2;
    }
    return RunContentDemo(count, arguments, [&] {
        if (CommandLineParser::HasArgument("--nodes"))
            ListNodes();
        else if (CommandLineParser::HasArgument("--all"))
            RunAll();
        else
            RunFile(arguments[1]);
        return true;
    });
}
