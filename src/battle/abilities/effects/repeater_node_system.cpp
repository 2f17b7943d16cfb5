/*
 * Steps every RepeaterTimer by the fixed step and, when one comes due, fires the repeater part of
 * the node that its entity refers to. OnUpdate picks the due entities, and Fire resolves the node,
 * runs the shot and finishes the node once the timer is finished. The effect system looked up in
 * OnCreate supplies the context for both.
 */
#include "battle/abilities/effects/repeater_node_system.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/abilities/effects/effect_system.h"
#include "battle/abilities/effects/graph_node_reference.h"
#include "battle/abilities/nodes/repeater_node.h"
#include "battle/foundation/components/trigger_components.h"
#include "core/logging/debug_logger.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"
#include "engine/loop/clock.h"
#include "engine/loop/guard.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Effect::GraphNodeReference;
using Component::Trigger::RepeaterTimer;
using Lib::Engine::Guard;
using Lib::Engine::Logging::DebugLogger;

void RepeaterNodeSystem::OnCreate()
{
    _repeaters = MakeQuery().All<RepeaterTimer>();
    _effectSystem = &Lib::Engine::Deref(World().FindSystem<EffectSystem>());
}

void RepeaterNodeSystem::OnUpdate()
{
    auto step = static_cast<float>(Lib::Engine::Clock::FixedStep());
    _repeaters.ForEach([&](Entity entity, RepeaterTimer& timer) {
        // A finished timer is no longer updated, so it can't come due again.
        if (!timer.IsFinished() && timer.Update(step))
            Guard(this, [&] { Fire(entity); });
    });
}

void RepeaterNodeSystem::Fire(Entity entity)
{
    auto* reference = EntityManager().Find<GraphNodeReference>(entity);
    if (!reference)
        return DebugLogger::LogError("RepeaterNodeSystem", "Unexpected Repeater entity components");

    // The cast gives null for a node that is not composite, so a wrong node type and a missing
    // part end in the same error.
    auto* node = dynamic_cast<Graph::ACompositeEcsNode*>(&reference->GetNode());
    auto* part = node ? node->TryGetNodePart<Graph::RepeaterPart>() : nullptr;
    if (!part)
        return DebugLogger::LogError("RepeaterNodeSystem", "Unexpected Repeater config");

    auto context = _effectSystem->CreateEffectContext(*this, reference->Effect);
    auto& timer = EntityManager().Get<RepeaterTimer>(entity);
    timer.Fire([&] {
        Guard(&context.EffectConfig, [&] { part->Fire(context); });
        // a shot may end its own effect
        return EntityManager().IsAlive(context.Effect);
    });
    // The effect is tested first: when the shot has ended it, the timer is not read and the node
    // is not finished.
    if (EntityManager().IsAlive(context.Effect) && timer.IsFinished())
        Guard(&context.EffectConfig, [&] { node->FinishNode(context); });
}

}
