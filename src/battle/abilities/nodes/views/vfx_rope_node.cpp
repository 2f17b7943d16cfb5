/*
 * Fills the entity from which clients draw a rope, and lets the graph move its far end. Init
 * writes the identity, the view and the timer, then calls Connect with the first target. The
 * ConnectToTarget trigger calls Connect again during the run with the entity it is given. The ends
 * are stored as identity ids, not as entities.
 */
#include "battle/abilities/nodes/views/vfx_rope_node.h"

#include "battle/foundation/components/lifecycle_components.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "battle/foundation/model/view_templates.h"
#include "engine/base/checked.h"

#include <limits>

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Component::Identity;
using Component::Effect::EffectReferenceComponent;
using Component::Effect::FeedbackComponent;
using Component::Effect::VfxRopeComponent;
using Component::Lifecycle::DeactivationTimer;

// Replaces the whole component, so the former target is forgotten. Owner is read anew as well, so
// the near end can change along with the far one.
void VfxRopePart::Connect(const EffectContext& context, Entity rope, Entity target) const
{
    auto& entities = context.EntityManager();
    auto owner = Identity::SubjectOf(entities, Owner.GetValue(context).first);
    entities.Set(rope, VfxRopeComponent{owner.Id, Identity::SubjectOf(entities, target).Id});
}

void VfxRopePart::Init(const EffectContext& context, Entity entity)
{
    if (!Vfx)
        return;
    auto& entities = context.EntityManager();
    entities.Set(entity, Lib::Engine::Deref(context.IdentityFabric).AllocateIdentity());
    // Attach place and actor stay empty, because VfxRopeComponent says where the rope hangs.
    entities.Set(entity, FeedbackComponent{ResourceId<Configs::FeedbackView>::GetId(Vfx.Get()),
                                           Component::Effect::VfxAttachPlace::None, 0});
    entities.Set(entity, EffectReferenceComponent{context.Effect});
    Connect(context, entity, Target.GetValue(context).first);
    // The largest 32-bit value, so that the timer doesn't end the rope in practice.
    entities.Set(entity, DeactivationTimer(std::numeric_limits<std::int32_t>::max()));
}

// VfxRopeComponent belongs to the archetype, so Connect can set it in the same way for the first
// target and for later ones.
ECS::Archetype VfxRopePart::GetComponentTypes()
{
    return ECS::Archetype::Of<Identity, FeedbackComponent, EffectReferenceComponent, DeactivationTimer,
                              VfxRopeComponent>();
}

void VfxRopePart::Describe(Lib::Engine::TypeBuilder<VfxRopePart>& type)
{
    type.Define<NodePart>({
        FIELD(ConnectToTarget, .Tooltip = "Change target from Initial target to triggered target."),
        FIELD(Owner),
        FIELD(Target, .Tooltip = "Initial target, set vfx to it so the rope unrolls after it."),
        FIELD(Vfx),
        FIELD(VfxAttachPlace),
    });
}

void VfxRopeNode::OnEnable()
{
    ACompositeEcsNode::OnEnable();
    Self.Bind([this](const EffectContext& context) { return GetEntity(context); });
    // The trigger brings only the new target. The rope is the entity that this node has in the
    // given context.
    Vfx.ConnectToTarget.Bind(
        [this](const EffectContext& context, Entity target) { Vfx.Connect(context, GetEntity(context), target); });
}

void VfxRopeNode::Describe(Lib::Engine::TypeBuilder<VfxRopeNode>& type)
{
    type.Define<ACompositeEcsNode>({
        FIELD(Transform),
        FIELD(Vfx),
        FIELD(Self),
    });
}

}
