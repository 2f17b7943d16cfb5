/*
 * Leads from an entity through its GraphNodeReference to the shared node, and calls that node with
 * a context made for the entity's own effect.
 */
#include "battle/abilities/effects/node_calls.h"

#include "battle/abilities/effects/composite_ecs_node.h"
#include "battle/abilities/effects/effect_config.h"
#include "battle/abilities/effects/effect_system.h"
#include "battle/abilities/effects/graph_node_reference.h"
#include "engine/loop/guard.h"

namespace Mechanic::Battle::Impl::Shared::System
{

void CallNode(EffectSystem& effects, ECS::ISystemEnvironment& caller, Entity entity,
              Lib::Engine::FunctionRef<void(Graph::ACompositeEcsNode&, const Graph::EffectContext&)> call)
{
    auto* reference = caller.EntityManager().Find<Component::Effect::GraphNodeReference>(entity);
    if (!reference)
        return;
    Lib::Engine::Guard(&reference->GetConfig(), [&] {
        // The context is made only once the node has proved to be composite; for other nodes the
        // call ends here silently.
        if (auto* node = dynamic_cast<Graph::ACompositeEcsNode*>(&reference->GetNode()))
            call(*node, effects.CreateEffectContext(caller, reference->Effect));
    });
}

}
