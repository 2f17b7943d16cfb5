/*
 * Keeps an edge as text and turns that text into pointers when its graph is linked. The
 * constructor writes the Guid from two live ports, while FromText only takes over text.
 * Deserialize looks up both ends, adds the edge to both ports and connects them, or leaves all
 * four pointers null.
 */
#include "battle/abilities/nodegraph/edge_config.h"

#include "battle/abilities/nodegraph/graph_config.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"

#include <algorithm>
#include <utility>

namespace Lib::NodeGraph
{

namespace
{

constexpr std::string_view Arrow = " -> ";

// "node.Port" in two
struct EndText
{
    std::string_view Node;
    std::string_view Port;

    // Cuts at the first dot, so a part's name stays with the port: "delay.Timer.Start" gives
    // "delay" and "Timer.Start". Without a dot Port is empty, and min keeps substr from starting
    // past the end. Port is computed from Node, so Node must be declared first.
    explicit EndText(std::string_view text)
        : Node(text.substr(0, text.find('.'))),
          Port(text.substr(std::min(Node.size() + 1, text.size())))
    {}

    bool IsComplete() const { return !Node.empty() && !Port.empty(); }
};

std::pair<EndText, EndText> SplitEdge(std::string_view text)
{
    // Without an arrow the whole text becomes the first end and the second stays empty.
    auto arrow = text.find(Arrow);
    return {EndText(text.substr(0, arrow)), EndText(arrow == text.npos ? "" : text.substr(arrow + Arrow.size()))};
}

template <class Port>
std::string TextOf(const Port& port, Port* (NodeConfig::*find)(std::string_view) const)
{
    // The short form is used only if looking it up leads back to this very port; otherwise the
    // part's name is added.
    auto isKnownByName = (port.Owner->*find)(port.Name()) == &port;
    if (isKnownByName || !port.Part)
        return Engine::Format("{0}.{1}", port.Owner->Guid(), port.Name());
    return Engine::Format("{0}.{1}.{2}", port.Owner->Guid(), port.Part->Name, port.Name());
}

NodeConfig* FindNode(const GraphConfig& graph, std::string_view guid)
{
    auto* node = graph.Nodes.Find(guid);
    return node && *node && (*node)->Guid() == guid ? node->get() : nullptr;
}

}

EdgeConfig::EdgeConfig(NodeGraph::InputPort& inputPort, NodeGraph::OutputPort& outputPort)
    : Guid(TextOf(outputPort, &NodeConfig::FindOutput).append(Arrow) + TextOf(inputPort, &NodeConfig::FindInput)),
      InputNode(inputPort.Owner),
      InputPort(&inputPort),
      OutputNode(outputPort.Owner),
      OutputPort(&outputPort)
{}

void EdgeConfig::Deserialize(const GraphConfig& graph)
{
    auto [from, to] = SplitEdge(Guid);
    OutputNode = FindNode(graph, from.Node);
    InputNode = FindNode(graph, to.Node);
    OutputPort = OutputNode ? OutputNode->FindOutput(from.Port) : nullptr;
    InputPort = InputNode ? InputNode->FindInput(to.Port) : nullptr;
    // A second edge between the same two ports is dropped. The count has to come before Add, or
    // the edge would find itself.
    auto isWiredAlready =
        InputPort && std::ranges::count(InputPort->GetEdges(), OutputPort, &EdgeConfig::OutputPort) > 0;
    if (!InputPort || !OutputPort || isWiredAlready)
    {
        OutputNode = InputNode = nullptr;
        OutputPort = nullptr;
        InputPort = nullptr;
        return;
    }
    InputPort->Add(*this);
    OutputPort->Add(*this);
    InputPort->Connect(*OutputPort);
    OutputPort->Connect(*InputPort);
}

bool EdgeConfig::FromText(std::string_view text)
{
    auto [from, to] = SplitEdge(text);
    // Only the form is checked here, not whether the ends exist. On failure the Guid stays as it
    // was.
    if (!from.IsComplete() || !to.IsComplete())
        return false;
    Guid = text;
    return true;
}

void EdgeConfig::Describe(Engine::TypeBuilder<EdgeConfig>& type)
{
    type.Define({});
    type.TextForm("an edge as \"node.Port -> node.Port\"");
}

}
