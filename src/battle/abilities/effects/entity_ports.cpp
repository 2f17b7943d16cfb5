/*
 * Finds which entity output a component input without an edge should read, and reports connections
 * to outputs that don't expose the component. The search follows start edges backwards: from the
 * owner to the node that started it, then to that node's starter. ComponentInputPort does this in
 * OnEnable and connects to what it gets.
 */
#include "battle/abilities/effects/entity_ports.h"

#include "battle/abilities/effects/action_ports.h"
#include "battle/abilities/effects/i_ecs_node.h"
#include "engine/base/format.h"
#include "engine/base/type_name.h"

#include <vector>

namespace Mechanic::Battle::Impl::Shared::Graph
{

namespace
{

// The node whose output started this one first.
NodeConfig* FindStarter(NodeConfig& node)
{
    auto* lifecycle = dynamic_cast<ILifecycleNode*>(&node);
    if (!lifecycle)
        return nullptr;
    auto& edges = lifecycle->GetStartInput().GetEdges();
    // A node with several start edges is followed through its first one only.
    return edges.empty() ? nullptr : edges.front()->OutputNode;
}

}

EntityOutputPort* FindOutputOfStarters(NodeConfig& owner, const Lib::Engine::TypeInfo& component)
{
    // The owner counts as visited: if A and B start each other, a search from A looks in B, meets
    // A again and stops.
    std::vector<const NodeConfig*> visited{&owner};
    for (auto* node = FindStarter(owner); node; node = FindStarter(*node))
    {
        // a chain of starts may lead back to where it began
        if (std::ranges::count(visited, node) > 0)
            return nullptr;
        visited.push_back(node);
        for (auto* port : node->OutputPorts)
            if (auto* output = dynamic_cast<EntityOutputPort*>(port); output && output->IsExposed(component))
                return output;
    }
    return nullptr;
}

// Only reports: ComponentInputPort::Connect still sets its callback afterwards.
void LogNotExposed(const InputPort& input, const EntityOutputPort& output, const std::type_info& component)
{
    input.Owner->LogError(input.ToString(), Lib::Engine::Format("Can't find an exposed component {0} in {1}",
                                                                Lib::Engine::ShortTypeName(component), *output.Owner));
}

void EntityOutputPort::Describe(Lib::Engine::TypeBuilder<EntityOutputPort>& type)
{
    type.Define<DataOutputPort<Entity>>({});
}

}
