#pragma once

#include "battle/abilities/effects/ab_input_port.h"
#include "battle/abilities/effects/action_ports.h"
#include "battle/abilities/effects/effect_config.h"
#include "battle/abilities/effects/entity_ports.h"
#include "battle/foundation/space/transform_component.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

using TransformInputPort = ComponentInputPort<Component::Space::TransformComponent>;

// Starts another effect on each entity that triggers it.
class SpawnEffectNode final : public NodeConfig
{
public:
    TriggerInputPort Spawn;
    ABInputPort<Configs::EffectConfig> EffectConfig;
    // where it begins; without an edge at the target
    TransformInputPort Transform;

    void OnEnable() override;

    // The next effect of the chain. It begins when the changes deferred by the calling system are made. A target
    // without an identity or a place gets none.
    static void SpawnEffect(Configs::EffectConfig* config, Entity target, float currentAngle,
                            Entity triggerHitsLimiterEntity, const EffectContext& context,
                            const TransformInputPort& transformPort);

    static void Describe(Lib::Engine::TypeBuilder<SpawnEffectNode>& type);
};

}
