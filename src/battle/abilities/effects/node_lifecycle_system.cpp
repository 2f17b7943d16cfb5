/*
 * Checks the timers of node entities and calls FinishNode on nodes whose timer has finished. The
 * timer only says when; the GraphNodeReference beside it leads to the shared node and to the
 * effect for which the context is made.
 */
#include "battle/abilities/effects/node_lifecycle_system.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/abilities/effects/effect_system.h"
#include "battle/abilities/effects/graph_node_reference.h"
#include "battle/abilities/effects/i_ecs_node.h"
#include "battle/foundation/components/lifecycle_components.h"
#include "core/logging/debug_logger.h"
#include "engine/base/checked.h"
#include "engine/base/format.h"
#include "engine/base/type_name.h"
#include "engine/ecs/world.h"
#include "engine/loop/guard.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Effect::GraphNodeReference;
using Component::Lifecycle::DeactivationTimer;

void NodeLifecycleSystem::OnCreate()
{
    _activeNodes = MakeQuery().All<DeactivationTimer, GraphNodeReference>();
    // Looked up once and kept for all updates, so EffectSystem has to be in the world before this
    // system is created.
    _effectSystem = &Lib::Engine::Deref(World().FindSystem<EffectSystem>());
}

void NodeLifecycleSystem::OnUpdate()
{
    _activeNodes.ForEach([&](DeactivationTimer& timer, GraphNodeReference& reference) {
        if (!timer.IsFinished())
            return;
        // There is one guard for each node, so an error in one is handled apart from the others.
        Lib::Engine::Guard(&reference.GetConfig(), [&] {
            auto& node = reference.GetNode();
            // ILifecycleNode isn't a base of IEcsNode, so only the cast can tell whether this node
            // can be finished.
            if (auto* lifecycleNode = dynamic_cast<Graph::ILifecycleNode*>(&node))
                lifecycleNode->FinishNode(_effectSystem->CreateEffectContext(*this, reference.Effect));
            else
                Lib::Engine::Logging::DebugLogger::LogError(
                    "NodeLifecycleSystem",
                    Lib::Engine::Format("{0} has a Deactivation timer, but is not an ILifecycleNode!",
                                        Lib::Engine::ShortTypeName(typeid(node))));
        });
    });
}

}
