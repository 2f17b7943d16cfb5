/*
 * Makes a node wait for the death of the effect's subject. The ActorSpawn trigger stores the
 * subject in ActorDeathReferenceComponent and enables the entity; ActorDeathNodeTriggerSystem
 * later finds that component and finishes or interrupts the node.
 */
#include "battle/abilities/nodes/targets/actor_death_node.h"

#include "battle/foundation/components/actor_components.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/entity_manager.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Component::Spawn::ActorDeathReferenceComponent;

ECS::Archetype TargetActorPart::GetComponentTypes() { return ECS::Archetype::Of<ActorDeathReferenceComponent>(); }

void ActorDeathNode::OnEnable()
{
    ACompositeEcsNode::OnEnable();
    ActorPart.ActorSpawn.Bind([this](const EffectContext& context, Entity) {
        auto entity = GetEntity(context);
        context.EntityManager().Set(entity, ActorDeathReferenceComponent{context.EffectComponent.Subject});
        // Comes last, so that the node counts as running only once it knows whom it waits for.
        context.EntityManager().Remove<ECS::Disabled>(entity);
    });
}

void TargetActorPart::Describe(Lib::Engine::TypeBuilder<TargetActorPart>& type)
{
    type.Define<NodePart>({FIELD(ActorSpawn)});
}

void ActorDeathNode::Describe(Lib::Engine::TypeBuilder<ActorDeathNode>& type)
{
    type.Define<ACompositeEcsNode>({FIELD(ActorPart)});
}

}
