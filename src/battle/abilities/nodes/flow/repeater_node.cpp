#include "battle/abilities/nodes/flow/repeater_node.h"

#include "battle/foundation/components/trigger_components.h"
#include "battle/foundation/identity/identity.h"
#include "engine/base/engine_log.h"
#include "engine/ecs/entity_manager.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Component::Trigger::RepeaterTimer;

void RepeaterPart::Fire(const EffectContext& context) const
{
    if (auto* target = TryGetNodePart<SpecificTargetPart>())
        OnFire.Invoke(context, target->GetTarget(context));
    else
        Lib::Engine::EngineLog::Error("SpecificTargetPart required");
}

void RepeaterPart::Init(const EffectContext& context, Entity entity)
{
    if (auto count = Count.GetValue(context); count >= 1)
        context.EntityManager().Set(entity, RepeaterTimer(FireRate.GetValue(context), count));
}

void RepeaterPart::Activate(const EffectContext& context, Entity entity)
{
    Init(context, entity);
    if (Count.GetValue(context) > 0)
        context.EntityManager().Remove<ECS::Disabled>(entity);
}

ECS::Archetype RepeaterPart::GetComponentTypes() { return ECS::Archetype::Of<Component::Identity, RepeaterTimer>(); }

void RepeaterPart::Describe(Lib::Engine::TypeBuilder<RepeaterPart>& type)
{
    type.Define<NodePart>({
        FIELD(FireRate),
        FIELD(Count),
        FIELD(OnFire),
    });
}

void RepeaterNode::Describe(Lib::Engine::TypeBuilder<RepeaterNode>& type)
{
    type.Define<ACompositeEcsNode>({
        FIELD(SpecificTargetPart),
        FIELD(RepeaterPart),
    });
}

}
