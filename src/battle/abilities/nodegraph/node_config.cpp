/*
 * Creates nodes, sets up their ports and answers questions about how nodes depend on each other.
 * The graph calls Initialize on each node, then wires the edges, then calls EnablePorts. Edges
 * find their ends through FindInput and FindOutput, and the dependency searches walk the edges
 * wired that way.
 */
#include "battle/abilities/nodegraph/node_config.h"

#include "battle/abilities/nodegraph/graph_config.h"
#include "battle/abilities/nodegraph/node_type_info.h"
#include "core/basis/string_extension.h"
#include "core/logging/debug_logger.h"
#include "engine/base/format.h"
#include "engine/base/guid.h"
#include "engine/base/text.h"
#include "engine/describe/type_builder.h"
#include "engine/describe/values.h"

#include <algorithm>

namespace Lib::NodeGraph
{

namespace
{

// "Port", or "Part.Port" for a port of a part.
template <class Port>
Port* FindPort(const std::vector<Port*>& ports, std::string_view text)
{
    // The last dot parts the two names: "Timer.Start" is port "Start" of part "Timer". The node's
    // Guid has been cut off before.
    auto dot = text.rfind('.');
    auto name = dot == text.npos ? text : text.substr(dot + 1);
    auto part = dot == text.npos ? std::string_view() : text.substr(0, dot);

    Port* found = nullptr;
    for (auto* port : ports)
    {
        if (port->Name() != name || (!part.empty() && (!port->Part || port->Part->Name != part)))
            continue;
        // the node's own port can be named in no other way
        if (!port->Part)
            return port;
        // Two matching ports of parts make the name ambiguous, so none is returned. The edge text
        // then names the part as well.
        if (found)
            return nullptr;
        found = port;
    }
    return found;
}

template <class GetNodes>
void Collect(std::vector<NodeConfig*>& found, NodeConfig& node, const GetNodes& getNodes)
{
    // The starting node comes first in the result.
    found.push_back(&node);
    // a list instead of recursion, walked depth-first in the order of edges
    std::vector<std::vector<NodeConfig*>> path{getNodes(node)};
    while (!path.empty())
    {
        auto& next = path.back();
        if (next.empty())
        {
            path.pop_back();
            continue;
        }
        // Taken from the back, which is why callers pass reversed lists: for neighbours A and B
        // the list is B, A, and A is visited first.
        auto* other = next.back();
        // This has to happen before path grows, since push_back may move the lists and leave next
        // dangling.
        next.pop_back();
        // Skipping nodes already found lists each once and lets the walk end in a graph with
        // cycles.
        if (std::ranges::count(found, other) > 0)
            continue;
        found.push_back(other);
        path.push_back(getNodes(*other));
    }
}

template <class Range>
std::vector<NodeConfig*> Reversed(Range&& range)
{
    std::vector<NodeConfig*> nodes;
    for (auto* node : range)
        nodes.push_back(node);
    std::ranges::reverse(nodes);
    return nodes;
}

}

std::string NodeConfig::DisplayName() const
{
    // Type name "Delay" and CustomName "Wait" give "Delay | Wait". A blank name drops the bar, but
    // the spaces of the pattern remain.
    return Engine::Format("{0} {1} {2}", TypeName(), Engine::Trim(CustomName).empty() ? "" : "|", CustomName);
}

std::string NodeConfig::TypeName() const { return Basis::TryRemoveFromEnd(Engine::TypeOf(*this).Name, "Node"); }

std::string NodeConfig::ToString() const { return "Node " + DisplayName() + Guid(); }

std::unique_ptr<NodeConfig> NodeConfig::CreateFromType(const Engine::ClassInfo& nodeType, Engine::Vector2 position)
{
    auto& base = Engine::TypeOf<NodeConfig>();
    // A class that can't be created or isn't a NodeConfig gives null, before anything is
    // allocated.
    if (!nodeType.New || !nodeType.Is(base))
        return nullptr;
    Engine::WholeObject object{Engine::Create(nodeType), &nodeType};
    std::unique_ptr<NodeConfig> node(static_cast<NodeConfig*>(Engine::Cast(object, base)));
    node->Position = {position.x, position.y, 100, 100};
    // Gives the node its Guid, which AddNode needs as the key in the graph.
    node->NodeCreated();
    return node;
}

void NodeConfig::NodeCreated() { _guid = Engine::Guid::New().ToString(); }

void NodeConfig::Initialize(GraphConfig& graph, const std::string& guid)
{
    BaseGraph = &graph;
    // A Guid the node already has is kept even if it differs from the key; the graph then drops
    // the node while linking.
    if (_guid.empty())
        _guid = guid;
    // Ports are listed before OnEnable runs, but edges are not wired yet: the graph does that
    // after initializing its nodes.
    InitializePorts();
    OnEnable();
}

void NodeConfig::ReInitialize()
{
    // A node that was not yet initialized by a graph has nothing to relink.
    if (BaseGraph)
        BaseGraph->RelinkNode();
}

void NodeConfig::InitializePorts()
{
    // Runs at every linking, so the lists must be brought up to date before the loops reset the
    // ports in them.
    ListPorts(*this);
    for (auto* port : InputPorts)
        port->Deserialize();
    for (auto* port : OutputPorts)
        port->Deserialize();
}

// The graph calls this after all edges are wired, so a port can count on its connections here.
void NodeConfig::EnablePorts()
{
    for (auto* port : InputPorts)
        port->OnEnable();
    for (auto* port : OutputPorts)
        port->OnEnable();
}

InputPort* NodeConfig::FindInput(std::string_view name) const { return FindPort(InputPorts, name); }

OutputPort* NodeConfig::FindOutput(std::string_view name) const { return FindPort(OutputPorts, name); }

// The result starts with this node and goes depth-first: if it depends on A and then B, what A
// depends on comes before B, unless it was found earlier.
std::vector<NodeConfig*> NodeConfig::GetAllDependencies()
{
    std::vector<NodeConfig*> found;
    Collect(found, *this, [](const NodeConfig& node) { return Reversed(node.GetInputNodes(true)); });
    return found;
}

std::vector<NodeConfig*> NodeConfig::GetAllDependents()
{
    std::vector<NodeConfig*> found;
    Collect(found, *this, [](const NodeConfig& node) { return Reversed(node.GetOutputNodes(true)); });
    return found;
}

void NodeConfig::LogError(std::string_view tag, std::string message) const
{
    using Engine::Logging::DebugLogger;

    // The branch without a tag bypasses DebugLogger, so it has to ask for itself whether errors
    // are allowed.
    if (!tag.empty())
        DebugLogger::LogError(tag, std::move(message), BaseGraph);
    else if (DebugLogger::IsLogTypeAllowed(Engine::LogType::Error))
        // entries of the logger without a tag look so, but know no context
        Engine::EngineLog::Error(BaseGraph, "[{0}]", message);
}

void NodeConfig::Describe(Engine::TypeBuilder<NodeConfig>& type)
{
    type.Define({
        FIELD(CustomName),
        FIELD(Position),
        FIELD(Debug),
        FIELD(Expanded),
        FIELD(NodeLock),
    });
}

// A node appears once for each edge, so it may be listed repeatedly; Collect sorts out the
// repeats.
std::vector<NodeConfig*> NodeConfig::GetInputNodes(bool dependenciesOnly) const
{
    std::vector<NodeConfig*> nodes;
    for (auto* port : InputPorts)
        if (!dependenciesOnly || port->CreatesDependency())
            for (auto* edge : port->GetEdges())
                nodes.push_back(edge->OutputNode);
    return nodes;
}

std::vector<NodeConfig*> NodeConfig::GetOutputNodes(bool dependentsOnly) const
{
    std::vector<NodeConfig*> nodes;
    // Whether an edge makes a dependency is decided by its input port, here at the far end.
    // GetInputNodes asks the same port, so both directions agree.
    for (auto* port : OutputPorts)
        for (auto* edge : port->GetEdges())
            if (!dependentsOnly || edge->InputPort->CreatesDependency())
                nodes.push_back(edge->InputNode);
    return nodes;
}

void PortContainer::Describe(Engine::TypeBuilder<PortContainer>& type) { type.Define({}); }

}
