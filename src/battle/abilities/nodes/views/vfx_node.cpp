/*
 * Fills the entities through which clients show visual effects, and binds the ports that act on
 * them. VfxPart::Init writes the view, its owner effect, fade-out and optional limits on who sees
 * it, and GetFeedback finds the actor on which the view hangs. VfxNode::OnEnable binds what is
 * needed later in the run: Self hands out the entity and Hide narrows its viewers.
 * VfxForDurationNode doesn't build such an entity itself but emits its effect at a target.
 */
#include "battle/abilities/nodes/views/vfx_node.h"

#include "battle/abilities/effects/combat_rules.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "battle/foundation/model/view_templates.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/space_components.h"
#include "engine/base/checked.h"

#include <type_traits>

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Component::DestroyAfterFadeOut;
using Component::Identity;
using Component::Effect::EffectReferenceComponent;
using Component::Effect::FeedbackComponent;
using Component::Effect::TagFeedbackLooping;
using Component::Movement::ExternalVelocity;
using Component::Space::TransformComponent;

// Hiding adds a component that names the one remaining viewer. The entity itself stays and runs
// on.
void VfxPart::HideFromOthers(const EffectContext& context, Entity entity) const
{
    if (auto viewer = AlwaysVisibleBy.GetValue(context); viewer != Entity::Null)
        context.EntityManager().Add(entity, Component::Snapshot::VisibleByComponent{viewer});
}

void VfxPart::Init(const EffectContext& context, Entity entity)
{
    auto* view = VfxPreset.GetValue(context);
    if (!view)
        return;

    auto& entities = context.EntityManager();
    entities.Set(entity, Lib::Engine::Deref(context.IdentityFabric).AllocateIdentity());
    entities.Set(entity, GetFeedback(context, entity, *view));
    entities.Set(entity, EffectReferenceComponent{context.Effect});
    // The optional components are added rather than set, since the archetype from
    // GetComponentTypes doesn't contain them.
    if (IsLooping)
        entities.Add<TagFeedbackLooping>(entity);
    if (IsForEnemies)
        entities.Add(entity, Component::Snapshot::VisibleToEnemiesOf{context.EffectComponent.Caster});
    // A view with a FadeOutTime of 2 but without DestroyAfterFadeout still gets 0.
    entities.Set(entity, DestroyAfterFadeOut{view->DestroyAfterFadeout ? view->FadeOutTime : 0});
    // The port gives a variant. Its empty alternative adds nothing, and any other is added as a
    // component of its own type.
    auto addSize = [&]<class T>(const T& size) {
        if constexpr (!std::is_same_v<T, std::monostate>)
            entities.Add(entity, size);
    };
    // The size is read once, so a shape that grows later doesn't change it.
    std::visit(addSize, ScaleWithShape.GetValue(context));
    view->SetTimeScale(TimeScale.GetValue(context));
}

// Reads the parent from TransformComponent, so the transform has to be filled in before this
// part's Init runs.
FeedbackComponent VfxPart::GetFeedback(const EffectContext& context, Entity entity,
                                       const Configs::FeedbackView& view) const
{
    auto id = ResourceId<Configs::FeedbackView>::GetId(&view);
    auto parent = context.EntityManager().Get<TransformComponent>(entity).Parent;
    // The actor stays null in two cases: the parent is the effect itself, or it has no Identity.
    auto* actor = parent == context.Effect ? nullptr : context.EntityManager().Find<Identity>(parent);
    // With no actor to hang on, the chosen attach place is dropped too. With a parent whose
    // identity is 17, the result carries the chosen place and 17.
    if (!actor)
        return {id, Component::Effect::VfxAttachPlace::None, 0};
    return {id, VfxAttachPlace, actor->Value};
}

// ExternalVelocity gets no value from Init.
ECS::Archetype VfxPart::GetComponentTypes()
{
    return ECS::Archetype::Of<Identity, FeedbackComponent, EffectReferenceComponent, ExternalVelocity,
                              DestroyAfterFadeOut>();
}

void VfxPart::Describe(Lib::Engine::TypeBuilder<VfxPart>& type)
{
    type.Define<NodePart>({
        FIELD(Hide, .Tooltip = "Hide VFX for everyone except AlwaysVisibleBy entity."),
        FIELD(AlwaysVisibleBy, .Tooltip = "Keep VFX visible by this entity, after it is hidden for everyone else.",
              .OptionalInput = "nobody"),
        FIELD(ScaleWithShape, .Tooltip = "Match VFX size with Shape.", .OptionalInput = "Don't scale"),
        FIELD(TimeScale, .Tooltip = "VFX Time Scale"),
        FIELD(IsLooping),
        FIELD(IsForEnemies, .Tooltip = "Hide VFX from the caster and his team."),
        FIELD(VfxPreset),
        FIELD(VfxAttachPlace),
    });
}

void VfxNode::OnEnable()
{
    ACompositeEcsNode::OnEnable();
    // The ports are bound once, but the entity is looked up through the context at each call, so
    // each run reaches its own.
    Self.Bind([this](const EffectContext& context) { return GetEntity(context); });
    Vfx.Hide.Bind([this](const EffectContext& context) { Vfx.HideFromOthers(context, GetEntity(context)); });
}

void VfxNode::Describe(Lib::Engine::TypeBuilder<VfxNode>& type)
{
    type.Define<ACompositeEcsNode>({
        FIELD(Transform),
        FIELD(Lifecycle),
        FIELD(Vfx),
        FIELD(Self),
    });
}

void VfxForDurationNode::OnEnable()
{
    NodeConfig::OnEnable();
    Spawn.Bind([this](const EffectContext& context) {
        // Without an asset the trigger does nothing, and Target isn't even read.
        if (VfxForDuration)
            EmitVFx(context.EntityManager(), Target.GetValue(context).first, *VfxForDuration, VfxAttachPlace);
    });
}

void VfxForDurationNode::Describe(Lib::Engine::TypeBuilder<VfxForDurationNode>& type)
{
    type.Define<NodeConfig>({
        FIELD(Spawn),
        FIELD(Target),
        FIELD(VfxForDuration),
        FIELD(VfxAttachPlace),
    });
}

}
