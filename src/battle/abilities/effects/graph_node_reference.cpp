/*
 * Turns an effect's resource id and a node's place back into the config and the node. Both are
 * looked up at each call, so the component on the entity holds no pointers.
 */
#include "battle/abilities/effects/graph_node_reference.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/abilities/effects/i_ecs_node.h"
#include "battle/abilities/nodegraph/node_config.h"
#include "engine/base/checked.h"
#include "engine/base/format.h"

namespace Mechanic::Battle::Impl::Shared::Component::Effect
{

GraphNodeReference::GraphNodeReference(ResourceId<Configs::EffectConfig> config, Entity effect,
                                       const Graph::IEcsNode& node)
    : Effect(effect),
      _effect(config),
      _nodeId(node.NodeId)
{}

Configs::EffectConfig& GraphNodeReference::GetConfig() const { return Lib::Engine::Deref(_effect.Resource()); }

Graph::IEcsNode& GraphNodeReference::GetNode() const { return *Lib::Engine::At(GetConfig().EcsNodes, _nodeId); }

std::string GraphNodeReference::ToString() const
{
    // IEcsNode isn't derived from NodeConfig, so the cast goes across the node's full type.
    auto& node = Lib::Engine::CastTo<Lib::NodeGraph::NodeConfig>(GetNode());
    return Lib::Engine::Format("{0}/{1}", _effect.Value(), node);
}

}
