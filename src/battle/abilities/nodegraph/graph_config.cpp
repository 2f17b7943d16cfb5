/*
 * Links a graph's nodes and edges, and edits them afterwards. OnEnable links for the first time;
 * from then on each edit goes through Changed, which tells the listeners and links everything
 * again. Link has Deserialize drop empty entries, initialize nodes, wire edges and drop what
 * didn't fit, and only then enables the ports.
 */
#include "battle/abilities/nodegraph/graph_config.h"

#include "config/ab/ab_config.h"
#include "engine/base/engine_log.h"
#include "engine/describe/type_builder.h"

#include <algorithm>
#include <utility>

namespace Lib::NodeGraph
{

void GraphConfig::OnEnable()
{
    // Until this is set, Changed only raises the event and links nothing.
    _isLinkedOnEdit = true;
    Link();
}

void GraphConfig::Link()
{
    // If Deserialize throws, the flag stays false and no port is enabled.
    _isEnabled = false;
    Deserialize();
    _isEnabled = true;
    for (auto& [guid, node] : Nodes)
        node->EnablePorts();
}

void GraphConfig::Deserialize()
{
    // Null entries must go first, as the loops below dereference each node and edge.
    RemoveEmptyElements();
    for (auto& [guid, node] : Nodes)
        node->Initialize(*this, guid);
    // Edges look up their ports by name, so every node must have listed its ports by now.
    for (auto& edge : Edges)
        edge->Deserialize(*this);
    RemoveBrokenElements();
}

void GraphConfig::RemoveEmptyElements()
{
    std::erase_if(Edges, [&](const auto& edge) {
        if (!edge)
            Engine::EngineLog::Error(this, "Removing null edge ");
        return !edge;
    });

    // Guids are gathered first so that the map isn't changed while it is walked.
    std::vector<std::string> empty;
    for (auto& [guid, node] : Nodes)
        if (!node)
            empty.push_back(guid);
    for (auto& guid : empty)
    {
        Engine::EngineLog::Error(this, "Removing null node {0}", guid);
        Nodes.Remove(guid);
    }
}

void GraphConfig::RemoveBrokenElements()
{
    std::vector<std::string> wrong;
    // Initialize fills an empty Guid from the key, so a mismatch means the node brought another
    // one. FindNode refuses such a node too, so its edges are unwired and go below.
    for (auto& [guid, node] : Nodes)
        if (node->Guid() != guid)
            wrong.push_back(guid);
    for (auto& guid : wrong)
    {
        Engine::EngineLog::Error(this, "Removing invalid node with a wrong guid {0}, {1}", guid, *Nodes.At(guid));
        Nodes.Remove(guid);
    }

    std::erase_if(Edges, [&](const auto& edge) {
        if (!edge->IsWired())
            Engine::EngineLog::Error(this, "Removing invalid edge {0}", edge->Guid);
        return !edge->IsWired();
    });
}

void GraphConfig::Changed(const GraphChanges& changes)
{
    OnGraphChanges.Raise(changes);
    if (_isLinkedOnEdit)
        Link();
}

NodeConfig& GraphConfig::AddNode(std::unique_ptr<NodeConfig> node)
{
    auto& added = *node;
    Nodes.Add(added.Guid(), std::move(node));
    added.Initialize(*this, added.Guid());
    Changed({.Graph = this, .AddedNode = &added});
    return added;
}

void GraphConfig::RemoveNode(NodeConfig& node)
{
    auto* place = Nodes.Find(node.Guid());
    // Another node object under the same Guid is left alone.
    if (!place || place->get() != &node)
        return;
    // until the graph is linked anew, others may still reach it
    auto removed = std::move(*place);
    Nodes.Remove(node.Guid());
    Changed({.Graph = this, .RemovedNode = &node});
}

EdgeConfig* GraphConfig::Connect(InputPort& inputPort, OutputPort& outputPort, bool autoDisconnectInputs)
{
    // The edge list is copied because Disconnect takes edges out of it.
    if (autoDisconnectInputs)
        for (auto* port : {static_cast<NodePort*>(&inputPort), static_cast<NodePort*>(&outputPort)})
            if (!port->AcceptMultipleEdges())
                for (auto* edge : std::vector(port->GetEdges()))
                    Disconnect(*edge);

    auto* edge = Edges.emplace_back(std::make_unique<EdgeConfig>(inputPort, outputPort)).get();
    inputPort.Add(*edge);
    outputPort.Add(*edge);
    Changed({.Graph = this, .AddedEdge = edge});
    // Linking may have deleted the edge, so the pointer is only compared, not dereferenced.
    return std::ranges::count(Edges, edge, &std::unique_ptr<EdgeConfig>::get) > 0 ? edge : nullptr;
}

void GraphConfig::Disconnect(EdgeConfig& edge)
{
    auto place = std::ranges::find(Edges, &edge, &std::unique_ptr<EdgeConfig>::get);
    if (place == Edges.end())
        return;
    // Keeps the edge alive until the listeners have seen it. The caller's reference is dead after
    // the return.
    auto removed = std::move(*place);
    Edges.erase(place);
    // An unwired edge has null ports, so there is nothing to remove it from.
    if (removed->IsWired())
    {
        removed->InputPort->Remove(edge);
        removed->OutputPort->Remove(edge);
    }
    Changed({.Graph = this, .RemovedEdge = &edge});
}

void GraphConfig::AddGroup(Group group)
{
    Groups.push_back(std::move(group));
    // The pointer holds for this call; a later change to Groups may move the elements.
    Changed({.Graph = this, .AddedGroups = &Groups.back()});
}

void GraphConfig::RemoveGroup(std::size_t index)
{
    // An index past the end changes nothing and raises no event.
    if (index >= Groups.size())
        return;
    auto removed = std::move(Groups[index]);
    Groups.erase(Groups.begin() + static_cast<std::ptrdiff_t>(index));
    Changed({.Graph = this, .RemovedGroups = &removed});
}

PinnedElement& GraphConfig::OpenPinned(const Engine::ClassInfo& viewType)
{
    // There is one entry for each view type. ClosePinned keeps the entry and clears only Opened,
    // so a reopened view has its old Position.
    auto found = std::ranges::find(PinnedElements, &viewType, &PinnedElement::EditorType);
    if (found == PinnedElements.end())
        return PinnedElements.emplace_back(viewType);
    found->Opened = true;
    return *found;
}

void GraphConfig::ClosePinned(const Engine::ClassInfo& viewType)
{
    auto found = std::ranges::find(PinnedElements, &viewType, &PinnedElement::EditorType);
    if (found != PinnedElements.end())
        found->Opened = false;
}

void GraphConfig::Describe(Engine::TypeBuilder<GraphConfig>& type)
{
    type.Define<Asset, Mechanic::IImportableConfig>({
        FIELD(Parameters),
        FIELD(Nodes),
        FIELD(Edges),
        FIELD(Groups),
        FIELD(PinnedElements),
        FIELD(Position),
        FIELD(Scale),
    });
    type.Enabled<&GraphConfig::OnEnable>();
}

}
