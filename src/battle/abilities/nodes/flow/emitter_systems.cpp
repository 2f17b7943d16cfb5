/*
 * Advances repeaters and cone emitters by a fixed step at each update and fires the nodes of those
 * that are due. A system skips what is finished or still waiting, and FireNode finds the node and
 * its context for the rest. The timer or emitter then calls back for its shots through Shoot,
 * whose answer says whether the effect still lives. Once it is finished, the node is finished too.
 */
#include "battle/abilities/nodes/flow/emitter_systems.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/abilities/effects/effect_system.h"
#include "battle/abilities/effects/graph_node_reference.h"
#include "battle/abilities/effects/node_calls.h"
#include "battle/abilities/nodes/flow/cone_spread_emitter_node.h"
#include "battle/abilities/nodes/flow/repeater_node.h"
#include "core/logging/debug_logger.h"
#include "engine/base/checked.h"
#include "engine/base/format.h"
#include "engine/ecs/world.h"
#include "engine/loop/clock.h"
#include "engine/loop/guard.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Trigger::ConeSpreadEmitter;
using Component::Trigger::RepeaterTimer;
using Graph::ACompositeEcsNode;
using Graph::EffectContext;

namespace
{

float Step() { return static_cast<float>(Lib::Engine::Clock::FixedStep()); }

}

// FireNode uses this pointer without a test, so an OnCreate that overrides this one has to call
// it.
void AEmitterSystem::OnCreate() { _effectSystem = &Lib::Engine::Deref(World().FindSystem<EffectSystem>()); }

void AEmitterSystem::LogUnexpected(std::string_view what) const
{
    // With the kind "Repeater" and "config" the message reads "Unexpected Repeater config".
    Lib::Engine::Logging::DebugLogger::LogError(Type().Name(), Lib::Engine::Format("Unexpected {0} {1}", _kind, what));
}

void AEmitterSystem::FireNode(Entity emitter,
                              Lib::Engine::FunctionRef<bool(ACompositeEcsNode&, const EffectContext&)> fire)
{
    if (!EntityManager().Has<Component::Effect::GraphNodeReference>(emitter))
        return LogUnexpected("entity components");

    CallNode(*_effectSystem, *this, emitter, [&](ACompositeEcsNode& node, const EffectContext& context) {
        // The order matters: a shot may end the effect, so its life is checked after firing, and a
        // node is not finished for an effect that is gone.
        if (fire(node, context) && EntityManager().IsAlive(context.Effect))
            node.FinishNode(context);
    });
}

bool AEmitterSystem::Shoot(const EffectContext& context, Lib::Engine::FunctionRef<void()> shot)
{
    // Only the effect's life decides the answer, so a shot that failed does not stop the ones
    // after it.
    Lib::Engine::Guard(&context.EffectConfig, shot);
    return EntityManager().IsAlive(context.Effect);
}

void RepeaterNodeSystem::OnCreate()
{
    AEmitterSystem::OnCreate();
    _repeaters = MakeQuery().All<RepeaterTimer>();
}

void RepeaterNodeSystem::OnUpdate()
{
    _repeaters.ForEach([&](Entity entity, RepeaterTimer& timer) {
        // A finished timer is not updated any more, because the first test cuts the second one
        // short.
        if (timer.IsFinished() || !timer.Update(Step()))
            return;
        FireNode(entity, [&](ACompositeEcsNode& node, const EffectContext& context) {
            auto* part = node.TryGetNodePart<Graph::RepeaterPart>();
            // The comma logs first and then yields false, so FireNode does not finish a node that
            // lacks the part.
            if (!part)
                return LogUnexpected("config"), false;
            timer.Fire([&] { return Shoot(context, [&] { part->Fire(context); }); });
            // Read after Fire, since the shots just made may have been the last.
            return timer.IsFinished();
        });
    });
}

void ConeSpreadEmitterSystem::OnCreate()
{
    AEmitterSystem::OnCreate();
    _emitters = MakeQuery().All<ConeSpreadEmitter>();
}

void ConeSpreadEmitterSystem::OnUpdate()
{
    _emitters.ForEach([&](Entity entity, ConeSpreadEmitter& emitter) {
        if (emitter.IsFinished() || !emitter.Update(Step()))
            return;
        FireNode(entity, [&](ACompositeEcsNode& node, const EffectContext& context) {
            auto* part = node.TryGetNodePart<Graph::ConeSpreadEmitterPart>();
            if (!part)
                return LogUnexpected("config"), false;
            // The emitter supplies the angle. Its entity goes along because that is where Init put
            // the limit of hits.
            emitter.Fire([&](float angle) { return Shoot(context, [&] { part->Fire(context, angle, entity); }); });
            return emitter.IsFinished();
        });
    });
}

}
