/*
 * Puts a concentration status on the node's entity, with the caster as its subject. Init copies
 * the part's settings into the status and restricts the caster's permissions in the same call, and
 * TearDown disables the entity. Init and CanStart make the same check on the caster, so a node
 * whose entity was left unfilled does not start.
 */
#include "battle/abilities/nodes/flow/concentration_node.h"

#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/identity/identity.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/entity_manager.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Component::Identity;
using Component::Subject;
using Component::Effect::EffectReferenceComponent;
using Component::Motion::Status::ConcentrationStatus;
using Component::Motion::Status::StatusHolder;
using Component::Movement::ActionPermissions;

void ConcentrationNode::ConcentrationPart::Init(const EffectContext& context, Entity entity)
{
    auto& entities = context.EntityManager();
    auto caster = context.EffectComponent.Caster;
    // the effect may be made after he has gone; the node never starts then
    if (!entities.IsAlive(caster))
        return;

    // The values go in by position, so their order must match the fields of ConcentrationStatus.
    // The first seven are all bools: two of them swapped would still compile.
    ConcentrationStatus status{
        IsInterruptedByAttack,   IsInterruptedByMove,      AllowCancellationByAction, AllowWalking, AllowRotating,
        AllowInstantConsumables, AllowInterruptByDistance, InterruptDistance,         Animation,    context.Effect};
    // The caster's Identity and ActionPermissions are fetched without a test for their presence,
    // so he must have both if he is alive.
    entities.Set(entity, entities.Get<Identity>(caster).CreateSubject(caster));
    entities.Set(entity, StatusHolder<ConcentrationStatus>{status, false});
    entities.Set(entity, EffectReferenceComponent{context.Effect});

    // holds at once; the permissions of later ticks follow from the status
    entities.Get<ActionPermissions>(caster).ApplyRestrictions(status);
}

ECS::Archetype ConcentrationNode::ConcentrationPart::GetComponentTypes()
{
    // Init sets exactly these three, so a component added there belongs here too.
    return ECS::Archetype::Of<Subject, StatusHolder<ConcentrationStatus>, EffectReferenceComponent>();
}

bool ConcentrationNode::CanStart(const EffectContext& context) const
{
    return context.EntityManager().IsAlive(context.EffectComponent.Caster);
}

void ConcentrationNode::TearDown(const EffectContext& context)
{
    // The entity keeps its components and only gains the tag. Nothing is given back to the caster
    // here, as his permissions are worked out from the status.
    context.EntityManager().Add<ECS::Disabled>(GetEntity(context));
}

void ConcentrationNode::ConcentrationPart::Describe(Lib::Engine::TypeBuilder<ConcentrationPart>& type)
{
    type.Define<NodePart>({
        FIELD(IsInterruptedByAttack),
        FIELD(IsInterruptedByMove),
        FIELD(AllowCancellationByAction),
        FIELD(AllowWalking),
        FIELD(AllowRotating),
        FIELD(AllowInstantConsumables),
        FIELD(AllowInterruptByDistance),
        FIELD(InterruptDistance),
        FIELD(Animation),
    });
}

void ConcentrationNode::Describe(Lib::Engine::TypeBuilder<ConcentrationNode>& type)
{
    type.Define<ACompositeEcsNode>({
        FIELD(Lifecycle),
        FIELD(Concentration),
        FIELD(DoNotDestroyEffectOnInterrupt),
    });
}

}
