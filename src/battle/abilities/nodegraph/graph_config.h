#pragma once

#include "battle/abilities/nodegraph/edge_config.h"
#include "battle/abilities/nodegraph/editor_elements.h"
#include "battle/abilities/nodegraph/node_config.h"
#include "battle/abilities/nodegraph/parameter_bag.h"
#include "engine/assets/asset.h"
#include "engine/base/event_list.h"
#include "engine/base/ordered_map.h"
#include "engine/base/vectors.h"

#include <memory>
#include <string>
#include <vector>

namespace Lib::NodeGraph
{

// An authored graph: nodes, the edges between their ports, and named parameters.
//
// Linking makes it usable: every node lists and resets its ports and binds its calls, edges are wired in the order of
// the file, and at last the ports are enabled. What doesn't fit is logged and dropped. Every edit links anew.
class GraphConfig : public Engine::Asset
{
public:
    // by Guid, in the order of the file
    Engine::Map<std::string, std::unique_ptr<NodeConfig>> Nodes;
    std::vector<std::unique_ptr<EdgeConfig>> Edges;
    ParameterBag Parameters;

    // for whoever edits graphs
    std::vector<Group> Groups;
    std::vector<PinnedElement> PinnedElements;
    Engine::Vector3 Position{0, 0, 0};
    Engine::Vector3 Scale{1, 1, 1};

    // Raised after each edit, while the old links still stand: what runs by them can be ended.
    Engine::EventList<const GraphChanges&> OnGraphChanges;

    // false for a graph that could not be linked
    bool IsEnabled() const { return _isEnabled; }

    // The step that makes a loaded graph usable.
    virtual void OnEnable();

    NodeConfig& AddNode(std::unique_ptr<NodeConfig> node);
    // Its edges are dropped, too.
    void RemoveNode(NodeConfig& node);

    // With autoDisconnectInputs, ports that accept one edge only lose the one they have.
    // None if linking dropped the new edge: it was there already, or belongs to another graph.
    EdgeConfig* Connect(InputPort& inputPort, OutputPort& outputPort, bool autoDisconnectInputs);
    void Disconnect(EdgeConfig& edge);

    // A node has replaced one of its parts, which still exists.
    void RelinkNode() { Changed({.Graph = this}); }

    void AddGroup(Group group);
    void RemoveGroup(std::size_t index);
    PinnedElement& OpenPinned(const Engine::ClassInfo& viewType);
    void ClosePinned(const Engine::ClassInfo& viewType);

    static void Describe(Engine::TypeBuilder<GraphConfig>& type);

protected:
    // Links nodes and edges; the ports are not enabled yet.
    virtual void Deserialize();

private:
    void Link();
    void Changed(const GraphChanges& changes);
    void RemoveEmptyElements();
    void RemoveBrokenElements();

    bool _isEnabled = false;
    bool _isLinkedOnEdit = false;
};

}
