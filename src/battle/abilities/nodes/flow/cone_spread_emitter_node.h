#pragma once

#include "battle/abilities/effects/composite_ecs_node.h"
#include "battle/abilities/effects/specific_target_part.h"
#include "battle/abilities/nodes/flow/spawn_effect_node.h"
#include "battle/foundation/components/trigger_components.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

class ConeSpreadEmitterPart final : public NodePart
{
public:
    using Origin = Component::Trigger::ConeSpreadEmitter::Origin;

    DataInputPort<int> Count;
    // in degrees, from the first to the last
    DataInputPort<float> SpreadAngle;
    // of each projectile
    ABInputPort<Configs::EffectConfig> EffectConfig;
    // in seconds
    DataInputPort<float> PauseBetweenProjectiles;
    DataInputPort<int> MaxHitsPerTarget = 1;
    // where they begin; without an edge at the target
    TransformInputPort Transform;
    Origin SpawnOrigin = Origin::Left;

    // The emitter's entity counts the hits of all its projectiles.
    void Fire(const EffectContext& context, float currentAngle, Entity triggerHitsLimiterEntity) const;

    void Init(const EffectContext& context, Entity entity) override;
    void Activate(const EffectContext& context, Entity entity) override;
    ECS::Archetype GetComponentTypes() override;

    static void Describe(Lib::Engine::TypeBuilder<ConeSpreadEmitterPart>& type);
};

// Starts a volley of effects that fly apart.
class ConeSpreadEmitterNode final : public ACompositeEcsNode
{
public:
    Graph::SpecificTargetPart SpecificTargetPart;
    Graph::ConeSpreadEmitterPart ConeSpreadEmitterPart;

    static void Describe(Lib::Engine::TypeBuilder<ConeSpreadEmitterNode>& type);
};

}
