/*
 * Stay events are thinned out to one Dps call per TRIGGER_PERIOD for each pair of shape and
 * target. The time of the last call is kept per pair, so one shape hits several targets
 * independently.
 */
#include "battle/abilities/collision/dps_collision_trigger_system.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/abilities/effects/effect_system.h"
#include "battle/abilities/effects/graph_node_reference.h"
#include "battle/abilities/nodes/composite_ecs_node.h"
#include "battle/abilities/shapes/shape_common_part.h"
#include "engine/base/checked.h"
#include "engine/ecs/world.h"
#include "engine/loop/guard.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Effect::GraphNodeReference;
using Events::Payload::OnStayCollisionEvent;

void DPSCollisionTriggerSystem::OnCreate()
{
    _stays = MakeQuery().All<OnStayCollisionEvent>();
    _effectSystem = &Lib::Engine::Deref(World().FindSystem<EffectSystem>());
}

void DPSCollisionTriggerSystem::OnUpdate()
{
    _stays.ForEach([&](OnStayCollisionEvent& stay) { ProcessStay(stay.Target, stay.Shape); });
    DestroyUnusedEntries();
}

void DPSCollisionTriggerSystem::ProcessStay(Entity target, Entity shape)
{
    auto now = Time().Elapsed;
    // A new pair triggers at once. With a period of 0.5, stays at 1.0, 1.3 and 1.5 trigger at 1.0
    // and 1.5.
    auto [last, isFirst] = _lastTimes.try_emplace({shape, target}, now);
    if (!isFirst && now - last->second < TRIGGER_PERIOD)
        return;
    // The next period starts from the actual time of this trigger, so a late tick isn't made up
    // for.
    last->second = now;
    Trigger(target, shape);
}

void DPSCollisionTriggerSystem::Trigger(Entity target, Entity shape)
{
    auto* reference = EntityManager().Find<GraphNodeReference>(shape);
    if (!reference)
        return;
    Lib::Engine::Guard(&reference->GetConfig(), [&] {
        auto* node = dynamic_cast<Graph::ACompositeEcsNode*>(&reference->GetNode());
        if (auto* part = node ? node->TryGetNodePart<Graph::ShapeCommonPart>() : nullptr)
            part->Dps.Invoke(_effectSystem->CreateEffectContext(*this, reference->Effect), target);
    });
}

void DPSCollisionTriggerSystem::DestroyUnusedEntries()
{
    // The first half of the key is the shape. Its times go when it does, whether or not the
    // targets still exist.
    std::erase_if(_lastTimes, [&](const auto& entry) { return !EntityManager().Exists(entry.first.first); });
}

}
