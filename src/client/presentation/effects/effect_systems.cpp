#include "client/presentation/effects/effect_systems.h"

#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/effect_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/view_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/model/view_templates.h"
#include "client/presentation/actors/actor_animation_proxy.h"
#include "client/presentation/effects/vfx_scalers.h"
#include "config/abilities/ability_config.h"
#include "engine/ecs/world.h"
#include "engine/loop/guard.h"
#include "engine_support/pooling/object_pool.h"
#include "engine_support/scene/layer_holder.h"
#include "engine_support/scene/scene_node_extension.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Client::System
{

using namespace Shared::Component::ScalerData;
using Client::Component::TagDataFromServer;
using Events::Payload::VFxForDurationEvent;
using Lib::Engine::SceneNode;
using Lib::Engine::Pooling::ObjectPool;
using Shared::Component::Identity;
using Shared::Component::Casting::CastingComponent;
using Shared::Component::Effect::FeedbackComponent;
using Shared::Component::Effect::VfxAttachPlace;
using Shared::Configs::FeedbackView;
using Shared::Configs::StatusFeedbackView;

void HideWithActor(SceneNode& effect, ECS::EntityManager& entities, Entity actor)
{
    using Lib::Engine::LayerHolder;
    if (!entities.Exists(actor))
        return;

    const bool isHidden = entities.Has<Client::Component::TagHiddenByVisibilitySystem>(actor);
    const int layer = isHidden ? LayerHolder::NOT_VISIBLE_LAYER : LayerHolder::DEFAULT_LAYER;
    if (effect.Layer() != layer)
        SetLayerRecursively(effect, layer);
}

void StartVFxForDurationSystem::OnCreate() { _events = MakeQuery().All<TagDataFromServer, VFxForDurationEvent>(); }

void StartVFxForDurationSystem::OnUpdate()
{
    auto start = [&](VFxForDurationEvent event) {
        const Entity view = FindView(_identityMap, event.ActorIdentity);
        auto* actor = EntityManager().Find<IdentityProxy>(view);
        auto* blueprint = event.VFx.Resource();
        if (!actor || !blueprint)
            return;

        auto& place = actor->GetTransform();
        auto& effect = ObjectPool::Take(&blueprint->Node(), place.Position(), place.Rotation(), nullptr);
        auto* mannequin = EntityManager().Find<Shared::Configs::VfxMannequin>(view);
        if (mannequin && event.VfxAttachPlace != VfxAttachPlace::None)
            mannequin->AttachVfx(effect, event.VfxAttachPlace);
    };
    _events.ForEach([&](VFxForDurationEvent& event) { Lib::Engine::Guard(this, [&] { start(event); }); });
}

void UpdateCastingEffectSystem::OnCreate()
{
    using namespace Shared::Component::Stats;
    _casting = MakeQuery().All<TagDataFromServer, Identity, CastingComponent>().None<TagDead, TagKnockedDown>();
    _idle = MakeQuery().All<TagDataFromServer, Identity>().None<CastingComponent>();
    _down = MakeQuery().All<TagDataFromServer, Identity>().Any<TagDead, TagKnockedDown>();
    _effects.reserve(32);
}

void UpdateCastingEffectSystem::OnUpdate()
{
    // Those went back to their pool with the view, and may be somebody else's by now.
    std::erase_if(_effects, [&](auto& effect) { return !effect.Vfx || !EntityManager().Exists(effect.Caster); });

    _casting.ForEach([&](Identity& identity, CastingComponent& cast) {
        Lib::Engine::Guard(this, [&] { Show(FindView(_identityMap, identity.Value), cast.AbilityId().Resource()); });
    });
    if (_effects.empty())
        return;

    auto end = [&](Identity& identity) { End(FindView(_identityMap, identity.Value)); };
    _idle.ForEach(end);
    _down.ForEach(end);

    for (auto& effect : _effects)
        HideWithActor(*effect.Vfx, EntityManager(), effect.Caster);
}

void UpdateCastingEffectSystem::Show(Entity caster, const Shared::Configs::AbilityConfig* ability)
{
    auto* actor = EntityManager().Find<ActorAnimationProxy>(caster);
    if (!actor || !ability || !ability->CastingVfx.EffectBlueprint)
        return;

    auto shown = std::ranges::find(_effects, caster, &CastingEffect::Caster);
    if (shown != _effects.end() && shown->Ability == ability)
        return;

    End(caster);
    _effects.push_back({caster, &ObjectPool::Take(ability->CastingVfx.EffectBlueprint.Get(), &actor->Node()), ability});
}

void UpdateCastingEffectSystem::End(Entity caster)
{
    auto shown = std::ranges::find(_effects, caster, &CastingEffect::Caster);
    if (shown == _effects.end())
        return;

    ObjectPool::ReturnOrDestroy(*shown->Vfx);
    _effects.erase(shown);
}

void FeedbackVisibilitySystem::OnCreate()
{
    _received = MakeQuery().All<TagDataFromServer, Identity, FeedbackComponent>();
}

void FeedbackVisibilitySystem::OnUpdate()
{
    _received.ForEach([&](Identity& identity, FeedbackComponent& feedback) {
        if (auto* view = EntityManager().Find<FeedbackView>(FindView(_identityMap, identity.Value)))
            HideWithActor(view->Node(), EntityManager(), FindView(_identityMap, feedback.TargetIdentity));
    });
}

void UpdateStatusVfxVisibilitySystem::OnCreate() { _shown = MakeQuery().All<StatusFeedbackView>(); }

// It asks the views, not the data: the carrier's packet may come without that of his status.
void UpdateStatusVfxVisibilitySystem::OnUpdate()
{
    _shown.ForEach([&](StatusFeedbackView& view) {
        HideWithActor(view.Node(), EntityManager(), FindView(_identityMap, view.TargetIdentity));
    });
}

// Hands each effect's size to its scaler, before the effect's first particles are born.
template <class TData>
class VfxScalerSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<TransformSystemGroup>();
    }

private:
    void OnCreate() override { _sized = MakeQuery().template All<TData, FeedbackView>(); }

    void OnUpdate() override
    {
        _sized.ForEach([](TData& size, FeedbackView& view) {
            if (view.Scaler)
                view.Scaler->UpdateState(size);
        });
    }

    ECS::Query _sized;
};

void AddEffectSystems(ECS::World& world, const IdentityMap& identities)
{
    world.AddSystem<UpdateStatusVfxVisibilitySystem>(identities);
    world.AddSystem<FeedbackVisibilitySystem>(identities);
    world.AddSystem<UpdateCastingEffectSystem>(identities);
    world.AddSystem<StartVFxForDurationSystem>(identities);

    world.AddSystem<VfxScalerSystem<CircleVfxScalerData>>();
    world.AddSystem<VfxScalerSystem<ProjectileVfxScalerData>>();
    world.AddSystem<VfxScalerSystem<RectVfxScalerData>>();
    world.AddSystem<VfxScalerSystem<RingSegmentVfxScalerData>>();
}

}
