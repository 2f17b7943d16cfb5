#pragma once

#include "battle/foundation/battle_types.h"
#include "config/forward.h"

#include <cstdint>
#include <string>

namespace Mechanic::Battle::Impl::Shared::Graph
{

class IEcsNode;

}

namespace Mechanic::Battle::Impl::Shared::Component::Effect
{

// Leads from the entity of a node back to its effect and to the node.
struct GraphNodeReference
{
    Entity Effect;
    ResourceId<Configs::EffectConfig> _effect;
    // the node's place among those of the graph that have entities
    std::int32_t _nodeId;

    GraphNodeReference() = default;
    GraphNodeReference(ResourceId<Configs::EffectConfig> config, Entity effect, const Graph::IEcsNode& node);

    Configs::EffectConfig& GetConfig() const;
    // A place that the graph doesn't have is an IndexError.
    Graph::IEcsNode& GetNode() const;

    // the graph's number and the node
    std::string ToString() const;
};

}
