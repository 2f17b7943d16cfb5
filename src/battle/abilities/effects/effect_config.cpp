/*
 * Prepares the graph of an effect: adds a start node where there is none, and numbers the nodes
 * that have entities by dependency. A node's NodeId equals its index in EcsNodes, by which
 * contexts look up its entity.
 */
#include "battle/abilities/effects/effect_config.h"

#include "battle/abilities/effects/i_ecs_node.h"
#include "battle/abilities/nodes/flow/effect_node.h"
#include "config/ab/ab_config.h"
#include "core/algorithms/topological_sort.h"
#include "engine/describe/type_builder.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::Configs
{

void EffectConfig::OnEnable()
{
    auto isStart = [](const auto& entry) {
        auto& [guid, node] = entry;
        return dynamic_cast<const Graph::EffectNode*>(node.get()) != nullptr;
    };
    if (std::ranges::none_of(Nodes, isStart))
    {
        auto start = std::make_unique<Graph::EffectNode>();
        start->Position = {100, 500, 100, 100};
        // the same one at each load
        std::string guid = "EffectNode";
        // With "EffectNode" and "EffectNode_" taken, the new node becomes "EffectNode__".
        while (Nodes.Find(guid))
            guid += "_";
        Nodes.Add(guid, std::move(start));
    }
    // Comes last, so that the base class already finds the added node in Nodes.
    GraphConfig::OnEnable();
}

void EffectConfig::Deserialize()
{
    using Lib::NodeGraph::NodeConfig;

    // Entries of an earlier run would otherwise stay in front and shift the ids.
    EcsNodes.clear();
    GraphConfig::Deserialize();

    std::vector<NodeConfig*> nodes;
    for (auto& [guid, node] : Nodes)
        nodes.push_back(node.get());
    // Sorts all nodes, not just those with entities: if B depends on A only through a node without
    // an entity, A still comes before B.
    nodes = Lib::Algorithms::TopologicalSort(
        std::move(nodes), [](const NodeConfig* node) { return node->GetInputNodes(true); },
        [](const NodeConfig* node) { return node->GetOutputNodes(true); });

    for (auto* node : nodes)
        if (auto* ecsNode = dynamic_cast<Graph::IEcsNode*>(node))
        {
            ecsNode->NodeId = static_cast<int>(EcsNodes.size());
            EcsNodes.push_back(ecsNode);
        }
}

void EffectConfig::Describe(Lib::Engine::TypeBuilder<EffectConfig>& type)
{
    type.Define<GraphConfig, IABConfig>({
        FIELD(InheritTransform),
        FIELD(DefaultCritVfx),
        FIELD(CritVfxAttachPlace),
        FIELD(CritVfxOverrides),
    });
}

}
