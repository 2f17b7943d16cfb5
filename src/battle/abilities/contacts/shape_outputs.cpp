/*
 * Reaches a shape's node through CallNode and passes its ShapeCommonPart, with the effect's
 * context, to the given call.
 */
#include "battle/abilities/contacts/shape_outputs.h"

#include "battle/abilities/effects/composite_ecs_node.h"
#include "battle/abilities/effects/node_calls.h"
#include "battle/abilities/nodes/shapes/shape_common_part.h"

namespace Mechanic::Battle::Impl::Shared::System
{

void CallShape(EffectSystem& effects, ECS::ISystemEnvironment& caller, Entity shape,
               Lib::Engine::FunctionRef<void(const Graph::ShapeCommonPart&, const Graph::EffectContext&)> call)
{
    CallNode(effects, caller, shape, [&](Graph::ACompositeEcsNode& node, const Graph::EffectContext& context) {
        // The part is looked up on each call; a node without one gives null and `call` isn't run.
        if (auto* part = node.TryGetNodePart<Graph::ShapeCommonPart>())
            call(*part, context);
    });
}

}
