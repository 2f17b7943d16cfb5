/*
 * Gives a caller access to the ShapeCommonPart behind a shape entity, together with a context for
 * the effect that the shape belongs to.
 */
#include "battle/abilities/collision/shape_outputs.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/abilities/effects/effect_system.h"
#include "battle/abilities/effects/graph_node_reference.h"
#include "battle/abilities/nodes/composite_ecs_node.h"
#include "battle/abilities/shapes/shape_common_part.h"
#include "engine/loop/guard.h"

namespace Mechanic::Battle::Impl::Shared::System
{

// The call is skipped silently when the shape has no node reference, when its node isn't a
// composite one, or when that node has no common part.
void CallShape(EffectSystem& effects, ECS::ISystemEnvironment& caller, Entity shape,
               Lib::Engine::FunctionRef<void(const Graph::ShapeCommonPart&, const Graph::EffectContext&)> call)
{
    auto* reference = caller.EntityManager().Find<Component::Effect::GraphNodeReference>(shape);
    if (!reference)
        return;
    Lib::Engine::Guard(&reference->GetConfig(), [&] {
        auto* node = dynamic_cast<Graph::ACompositeEcsNode*>(&reference->GetNode());
        if (auto* part = node ? node->TryGetNodePart<Graph::ShapeCommonPart>() : nullptr)
            call(*part, effects.CreateEffectContext(caller, reference->Effect));
    });
}

}
