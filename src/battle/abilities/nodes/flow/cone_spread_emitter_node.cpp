/*
 * Prepares an emitter and a limit of hits on the node's entity, and spawns an effect for each
 * shot. Activate fills both from the ports and enables the entity. From then on
 * ConeSpreadEmitterSystem advances the emitter and calls Fire with the angle of each shot.
 */
#include "battle/abilities/nodes/flow/cone_spread_emitter_node.h"

#include "battle/foundation/identity/identity.h"
#include "engine/base/engine_log.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Component::Trigger::ConeSpreadEmitter;
using Component::Trigger::TriggerHitsLimiter;
using Component::Trigger::TriggerHitsLimits;

void ConeSpreadEmitterPart::Fire(const EffectContext& context, float currentAngle,
                                 Entity triggerHitsLimiterEntity) const
{
    // The target comes from another part of the same node and is asked for again at each shot.
    // Without that part the shot is logged and nothing spawns.
    if (auto* target = TryGetNodePart<SpecificTargetPart>())
        SpawnEffectNode::SpawnEffect(EffectConfig.GetValue(context), target->GetTarget(context), currentAngle,
                                     triggerHitsLimiterEntity, context, Transform);
    else
        Lib::Engine::EngineLog::Error("SpecificTargetPart required");
}

void ConeSpreadEmitterPart::Init(const EffectContext& context, Entity entity)
{
    auto& entities = context.EntityManager();
    entities.Set(entity, ConeSpreadEmitter(Count.GetValue(context), SpreadAngle.GetValue(context),
                                           PauseBetweenProjectiles.GetValue(context), SpawnOrigin));
    // At least one hit is allowed: 0 or -3 becomes 1, while 5 stays 5.
    entities.Set(entity, TriggerHitsLimiter{std::max(1, MaxHitsPerTarget.GetValue(context))});
}

void ConeSpreadEmitterPart::Activate(const EffectContext& context, Entity entity)
{
    // Filled anew, so that the emitter starts over with what the ports give now and not with the
    // values from its creation.
    Init(context, entity);
    // With a count of 0 or less there is nothing to fire, so the entity is not enabled.
    if (Count.GetValue(context) > 0)
        context.EntityManager().Remove<ECS::Disabled>(entity);
}

ECS::Archetype ConeSpreadEmitterPart::GetComponentTypes()
{
    return ECS::Archetype::Of<Component::Identity, ConeSpreadEmitter, TriggerHitsLimiter,
                              ECS::Buffer<TriggerHitsLimits>>();
}

void ConeSpreadEmitterPart::Describe(Lib::Engine::TypeBuilder<ConeSpreadEmitterPart>& type)
{
    type.Define<NodePart>({
        FIELD(Count),
        FIELD(SpreadAngle),
        FIELD(EffectConfig),
        FIELD(PauseBetweenProjectiles),
        FIELD(MaxHitsPerTarget),
        FIELD(Transform, .OptionalInput = ""),
        FIELD(SpawnOrigin),
    });
}

void ConeSpreadEmitterNode::Describe(Lib::Engine::TypeBuilder<ConeSpreadEmitterNode>& type)
{
    type.Define<ACompositeEcsNode>({
        FIELD(SpecificTargetPart),
        FIELD(ConeSpreadEmitterPart),
    });
}

}
