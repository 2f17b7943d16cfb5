/*
 * Finds the parts of a node among its described members and passes each lifecycle call on to them
 * in that order. The list holds plain pointers into the node itself; it is built when the node is
 * enabled, or by an earlier query. A part reaches its siblings through its node, and without one
 * gets an empty span and an error in the log.
 */
#include "battle/abilities/effects/composite_ecs_node.h"

#include "battle/abilities/nodegraph/node_type_info.h"
#include "core/logging/debug_logger.h"
#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/base/type_name.h"
#include "engine/describe/type_builder.h"
#include "engine/describe/type_table.h"
#include "engine/describe/values.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Lib::Engine::Format;
using Lib::Engine::TypeOf;

void ACompositeEcsNode::OnEnable()
{
    ALifecycleNode::OnEnable();
    // Rebuilt even if a query has filled it already, and complete before the first part is
    // enabled, so a part can look up its siblings from its own OnEnable.
    ResetPartsCache();
    for (auto* part : _partsCache)
        part->OnEnable(*this);
}

const std::vector<NodePart*>& ACompositeEcsNode::ReadonlyNodeParts()
{
    // An empty list also means "not built yet", so a node without parts scans its members again at
    // each call.
    if (_partsCache.empty())
        ResetPartsCache();
    return _partsCache;
}

void ACompositeEcsNode::ResetPartsCache()
{
    _partsCache.clear();
    auto& partType = TypeOf<NodePart>();
    // Offsets count from the start of the resolved object, which need not be where the NodeConfig
    // base lies.
    auto node = Lib::Engine::Resolve(static_cast<NodeConfig*>(this), *Lib::Engine::TypePointer<NodeConfig>);
    for (auto& member : Lib::NodeGraph::GetNodeTypeInfo(*node.Class).Members)
        if (auto* type = member.Row->Type->Class; type && type->Is(partType))
        {
            auto* data = static_cast<char*>(node.Object) + member.Offset;
            // The cast yields the address of the NodePart base, which may differ from that of the
            // member; the untyped result can then be read as a NodePart.
            _partsCache.push_back(static_cast<NodePart*>(Lib::Engine::Cast({data, type}, partType)));
        }
}

void ACompositeEcsNode::Spawn(const EffectContext& context, Entity entity)
{
    for (auto* part : _partsCache)
        part->Spawn(context, entity);
}

void ACompositeEcsNode::Activate(const EffectContext& context)
{
    auto entity = GetEntity(context);
    for (auto* part : _partsCache)
        part->Activate(context, entity);
}

ECS::Archetype ACompositeEcsNode::GetComponentTypes()
{
    // The query also fills the list that the loop below reads. Spawn and Activate don't fill it.
    if (ReadonlyNodeParts().empty())
        throw Lib::Engine::InvalidOperationError(Format("{0} has no parts.", *this));
    ECS::Archetype types;
    for (auto* part : _partsCache)
        types.Add(part->GetComponentTypes());
    return types;
}

void ACompositeEcsNode::ThrowNoPart(const std::type_info& part) const
{
    throw Lib::Engine::InvalidOperationError(Format("{0} has no {1}.", *this, Lib::Engine::ShortTypeName(part)));
}

void ACompositeEcsNode::Describe(Lib::Engine::TypeBuilder<ACompositeEcsNode>& type) { type.Define<ALifecycleNode>({}); }

std::span<NodePart* const> NodePart::Siblings() const
{
    if (_node)
        return _node->ReadonlyNodeParts();
    Lib::Engine::Logging::DebugLogger::LogError("NodePart is not Enabled!");
    return {};
}

void NodePart::Describe(Lib::Engine::TypeBuilder<NodePart>& type) { type.Define<Lib::NodeGraph::PortContainer>({}); }

}
