#pragma once

#include "engine/describe/forward.h"

#include <string>
#include <string_view>

namespace Lib::NodeGraph
{

class GraphConfig;
class InputPort;
class NodeConfig;
class OutputPort;

// Leads from an output port to an input port. Files write it as its Guid: "start.OnStart -> delay.Start", or
// "node.Part.Port" where two ports of a node share a name.
class EdgeConfig
{
public:
    std::string Guid;

    // found by the Guid when the graph is linked; none when one of them doesn't exist
    NodeConfig* InputNode = nullptr;
    NodeGraph::InputPort* InputPort = nullptr;
    NodeConfig* OutputNode = nullptr;
    NodeGraph::OutputPort* OutputPort = nullptr;

    EdgeConfig() = default;
    EdgeConfig(NodeGraph::InputPort& inputPort, NodeGraph::OutputPort& outputPort);

    // Finds both ends in the graph and connects them.
    void Deserialize(const GraphConfig& graph);

    bool IsWired() const { return InputPort != nullptr; }

    std::string ToText() const { return Guid; }
    bool FromText(std::string_view text);

    static void Describe(Engine::TypeBuilder<EdgeConfig>& type);
};

}
