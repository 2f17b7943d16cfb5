#include "client/presentation/actors/update_actor_animation_system.h"

#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/aiming_components.h"
#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/status_components.h"
#include "battle/foundation/components/view_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/identity/identity.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "client/presentation/actors/actor_animation_proxy.h"
#include "client/presentation/actors/control_material_proxy.h"
#include "client/presentation/teams/update_teammate_system.h"
#include "config/abilities/ability_config.h"
#include "engine/base/checked.h"
#include "engine/loop/guard.h"

#include <algorithm>
#include <cmath>

namespace Mechanic::Battle::Impl::Client::System
{

using namespace Client::Component;
using namespace Shared::Component::Stats;
using Events::Payload::AbilityExecutionEvent;
using Events::Payload::DamageEvent;
using Lib::Engine::Deref;
using Shared::Component::Identity;
using Shared::Component::Casting::CastingComponent;
using Shared::Component::Movement::ActualVelocity;
using Shared::Component::Snapshot::TagBattleWin;
using Shared::Component::Snapshot::TagMainPlayer;
using Shared::Component::Space::TransformComponent;
using Proxy = ActorAnimationProxy;

template <class Visit>
void UpdateActorAnimationSystem::WithActor(std::uint32_t identity, const Visit& visit)
{
    const Entity view = FindView(_identityMap, identity);
    auto* animation = EntityManager().Find<ActorAnimationProxy>(view);
    auto* looks = EntityManager().Find<ControlMaterialProxy>(view);
    if (animation && looks)
        Lib::Engine::Guard(this, [&] { visit(Actor{view, identity, *animation, *looks}); });
}

template <class TState>
ECS::Query& UpdateActorAnimationSystem::PresenceQuery()
{
    auto [known, isNew] = _states.try_emplace(typeid(TState));
    if (isNew)
        known->second = MakeQuery().All<TState, TagDataFromServer, Identity>();
    return known->second;
}

template <class TState, class Apply>
void UpdateActorAnimationSystem::UpdateState(const Apply& applyState)
{
    PresenceQuery<TState>().ForEach([&](Entity data, Identity& identity) {
        WithActor(identity.Value, [&](const Actor& actor) {
            if constexpr (std::invocable<Apply, Actor>)
                applyState(actor);
            else
                applyState(actor, EntityManager().Get<TState>(data));
        });
    });
}

template <class TState, class Apply, class Remove>
void UpdateActorAnimationSystem::UpdateStateReactive(const Apply& applyState, const Remove& removeState,
                                                     bool applyAlways)
{
    auto [known, isNew] = _reactiveStates.try_emplace(typeid(TState));
    auto& [absent, views] = known->second;
    if (isNew)
        absent = MakeQuery().All<TagDataFromServer, Identity>().template None<TState>();
    std::erase_if(views, [&](Entity view) { return !EntityManager().Exists(view); });

    PresenceQuery<TState>().ForEach([&](Entity data, Identity& identity) {
        WithActor(identity.Value, [&](const Actor& actor) {
            const bool enters = std::ranges::count(views, actor.View) == 0;
            if (enters)
                views.push_back(actor.View);
            if (enters || applyAlways)
                applyState(actor, data);
        });
    });

    if (!views.empty())
        absent.ForEach([&](Identity& identity) {
            if (std::erase(views, FindView(_identityMap, identity.Value)) > 0)
                WithActor(identity.Value, removeState);
        });
}

void UpdateActorAnimationSystem::OnCreate()
{
    _moving = MakeQuery()
                  .All<TagDataFromServer, Identity, ActualVelocity, TransformComponent>()
                  .None<TagDead, TagBattleWin>();
    _shown = MakeQuery().All<ControlMaterialProxy>();
    _ownWithoutCast = MakeQuery().All<TagDataFromServer, TagMainPlayer>().None<CastingComponent>();
    _executions = MakeQuery().All<AbilityExecutionEvent>();
    _damage = MakeQuery().All<TagDataFromServer, DamageEvent>();
}

// A later step overrides the "Action" of an earlier one.
void UpdateActorAnimationSystem::OnUpdate()
{
    UpdateMovement();
    UpdateVisibility();
    UpdateActions();
    ShowExecutions();
    ShowHits();
    UpdateLife();
    UpdateLooks();
    UpdateSpawning();
}

bool UpdateActorAnimationSystem::IsOwn(const Actor& actor)
{
    return EntityManager().Has<TagClientSidePredicted>(actor.View);
}

void UpdateActorAnimationSystem::UpdateMovement()
{
    _moving.ForEach([&](Identity& identity, ActualVelocity& velocity, TransformComponent& place) {
        WithActor(identity.Value, [&](const Actor& actor) {
            const Vector2 forward(std::sin(place.Rotation), std::cos(place.Rotation)), world = velocity.Value;
            actor.Animation.TrySetFloat(Proxy::VELOCITY_X_HASH, world.x * forward.y - world.y * forward.x);
            actor.Animation.TrySetFloat(Proxy::VELOCITY_Z_HASH, world.x * forward.x + world.y * forward.y);
        });
    });
}

void UpdateActorAnimationSystem::UpdateVisibility()
{
    _shown.ForEach([&](Entity view, ControlMaterialProxy& looks) {
        looks.SetVisible(!EntityManager().Has<TagHiddenByVisibilitySystem>(view));
    });
}

void UpdateActorAnimationSystem::UpdateActions()
{
    using namespace Shared::Component::Aiming;
    using Shared::Component::Mob::CaptureProgressComponent;
    using Shared::Component::Motion::Status::ConcentrationStatus;
    auto executionOf = [](auto abilityId) { return static_cast<int>(Deref(abilityId.Resource()).ExecutionAnimation); };

    UpdateState<TransformComponent>([](const Actor& actor) { actor.Animation.ResetAction(); });
    UpdateState<CastingComponent>([&](const Actor& actor, CastingComponent& cast) {
        if (!IsOwn(actor) || !_predictedBlows.SkipsWindUp(executionOf(cast.AbilityId()), Time().Elapsed))
            actor.Animation.SetAction(static_cast<int>(Deref(cast.AbilityId().Resource()).CastingVfx.Animation));
    });
    UpdateState<ConcentrationStatus>(
        [](const Actor& actor, ConcentrationStatus& status) { actor.Animation.SetAction(int(status.Animation)); });
    UpdateState<AutoAttack>(
        [&](const Actor& actor, AutoAttack& attack) { actor.Animation.SetAction(executionOf(attack.AbilityId)); });
    UpdateState<ManualAttack>(
        [&](const Actor& actor, ManualAttack& attack) { actor.Animation.SetAction(executionOf(attack.AbilityId())); });

    UpdateStateReactive<CaptureProgressComponent>(
        [&](const Actor& actor, Entity data) {
            actor.Animation.TrySetFloat(Proxy::CAPTURE_PROGRESS_HASH,
                                        EntityManager().Get<CaptureProgressComponent>(data).Progress);
        },
        [](const Actor& actor) { actor.Animation.TrySetFloat(Proxy::CAPTURE_PROGRESS_HASH, 0); }, true);
}

void UpdateActorAnimationSystem::ShowExecutions()
{
    _executions.ForEach([&](Entity event, AbilityExecutionEvent& execution) {
        WithActor(execution.IdentityId, [&](const Actor& actor) {
            const int animation = static_cast<int>(execution.Animation);
            const bool isNews = !EntityManager().Has<TagDataFromServer>(event)
                                    ? _predictedBlows.Predict(animation, Time().Elapsed)
                                    : !IsOwn(actor) || !_predictedBlows.Confirm(animation, Time().Elapsed);
            if (isNews)
                actor.Animation.SetAction(animation);
        });
    });
    if (!_ownWithoutCast.IsEmpty())
        _predictedBlows.NoteNoCast();
}

void UpdateActorAnimationSystem::ShowHits()
{
    _damage.ForEach([&](DamageEvent& damage) {
        WithActor(damage.Identity, [](const Actor& actor) {
            // word of the last hit may come after that of the death, which would begin again
            if (actor.Looks.CurrentEffect() == ControlMaterialProxy::EffectType::Death)
                return;
            actor.Animation.TrySetTrigger(Proxy::HIT_HASH);
            actor.Looks.SetHitEffect();
        });
    });
}

void UpdateActorAnimationSystem::UpdateLife()
{
    auto setDown = [](const Actor& actor, bool isDown) {
        if (actor.Animation.TrySetBool(Proxy::IS_DEAD_HASH, isDown))
            actor.Animation.ResetAction();
    };
    UpdateState<TagBattleWin>([](const Actor& actor) {
        actor.Animation.TrySetBool(Proxy::WINNER_HASH, true);
        actor.Animation.ResetAction();
    });
    UpdateState<TagKnockedDown>([&](const Actor& actor) { setDown(actor, true); });
    UpdateState<TagAlive>([&](const Actor& actor) { setDown(actor, false); });
    UpdateState<TagDead>([](const Actor& actor) {
        actor.Animation.TrySetBool(Proxy::IS_DEAD_HASH, true);
        actor.Looks.SetDeadEffect(true);
    });
}

void UpdateActorAnimationSystem::UpdateLooks()
{
    using namespace Shared::Component::Motion::Status;

    UpdateStateReactive<InvisibilityStatus>([](const Actor& actor, Entity) { actor.Looks.SetInvisibility(true); },
                                            [](const Actor& actor) { actor.Looks.SetInvisibility(false); });
    UpdateStateReactive<CustomShaderStatus>(
        [&](const Actor& actor, Entity data) {
            actor.Looks.SetCustomShader(EntityManager().Get<CustomShaderStatus>(data).Shader());
        },
        [](const Actor& actor) { actor.Looks.RemoveCustomShader(); });
    UpdateStateReactive<InAstralWorld>(
        [&](const Actor& actor, Entity) {
            actor.Looks.SetAstralWorldEffect(true, IsOwn(actor), _teammates.TryGetTeammateInfo(actor.Identity));
        },
        [](const Actor& actor) { actor.Looks.SetAstralWorldEffect(false, false, false); });
    UpdateState<ExitingAstralWorld>([](const Actor& actor) { actor.Looks.ShowExitAstralWorldEffect(); });
}

void UpdateActorAnimationSystem::UpdateSpawning()
{
    using namespace Shared::Component::Spawn;
    auto setAppearing = [](const Actor& actor, bool appears) {
        // who is killed as he comes stays dissolved
        if (actor.Looks.CurrentEffect() != ControlMaterialProxy::EffectType::Death)
            actor.Looks.SetAppearEffect(appears);
        actor.Animation.TrySetBool(Proxy::APPEAR_HASH, appears);
    };
    UpdateState<InSpawnProcess>([&](const Actor& actor) { setAppearing(actor, true); });
    UpdateState<EndingSpawnProcess>([&](const Actor& actor) { setAppearing(actor, false); });
}

}
