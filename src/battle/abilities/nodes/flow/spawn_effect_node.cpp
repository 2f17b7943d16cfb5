#include "battle/abilities/nodes/flow/spawn_effect_node.h"

#include "battle/abilities/effects/effect_config.h"
#include "battle/foundation/factory/create_effect.h"
#include "battle/foundation/identity/identity.h"
#include "core/logging/debug_logger.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Component::Identity;
using Component::Space::TransformComponent;

void SpawnEffectNode::OnEnable()
{
    NodeConfig::OnEnable();
    Spawn.Bind([this](const EffectContext& context, Entity target) {
        SpawnEffect(EffectConfig.GetValue(context), target, 0, Entity::Null, context, Transform);
    });
}

void SpawnEffectNode::SpawnEffect(Configs::EffectConfig* config, Entity target, float currentAngle,
                                  Entity triggerHitsLimiterEntity, const EffectContext& context,
                                  const TransformInputPort& transformPort)
{
    if (!config)
        return Lib::Engine::Logging::DebugLogger::LogError("SpawnEffectNode", "Effect Config Is Null");

    auto& entities = context.EntityManager();
    auto* identity = entities.Find<Identity>(target);
    auto* place = entities.Find<TransformComponent>(target);
    if (!identity || (!place && !transformPort.IsConnected()))
        return;

    CreateEffect(context.Environment.PostUpdateCommands(), GetEffectArchetype(),
                 {.EffectConfig = ResourceId<Configs::EffectConfig>::GetId(config),
                  .InheritTransform = config->InheritTransform,
                  .Aim = target,
                  .Caster = context.EffectComponent.Caster,
                  .RootEffectConfig = context.EffectComponent.RootEffectConfig,
                  .RootAbility = context.EffectComponent.RootAbility,
                  .Subject = identity->CreateSubject(target),
                  .CurrentAngle = currentAngle,
                  .TriggerHitsLimiterEntity = triggerHitsLimiterEntity},
                 transformPort.IsConnected() ? transformPort.GetValue(context).second : *place);
}

void SpawnEffectNode::Describe(Lib::Engine::TypeBuilder<SpawnEffectNode>& type)
{
    type.Define<NodeConfig>({
        FIELD(Spawn),
        FIELD(EffectConfig),
        FIELD(Transform, .OptionalInput = ""),
    });
}

}
