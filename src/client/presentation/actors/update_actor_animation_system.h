#pragma once

#include "client/battle/identities/identity_proxy.h"
#include "client/battle/world/client_system_groups.h"
#include "client/presentation/actors/predicted_blows.h"

#include <typeindex>

namespace Mechanic::Battle::Impl::Client
{

class ActorAnimationProxy;
class ControlMaterialProxy;

}

namespace Mechanic::Battle::Impl::Client::System
{

namespace Teams
{

class UpdateTeammateSystem;

}

// Turns what the server tells of actors into the parameters of their animators and into their looks.
//
// The server's data lives for one frame, and most frames have none: then nothing changes. A state has ended only when
// the actor's data comes without it.
class UpdateActorAnimationSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>()
            .After<TransformSystemGroup>()
            .After<Teams::UpdateTeammateSystem>()
            .Always();
    }

    UpdateActorAnimationSystem(const IdentityMap& views, const Teams::UpdateTeammateSystem& teammates)
        : _identityMap(views),
          _teammates(teammates)
    {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    struct Actor
    {
        ECS::Entity View;
        std::uint32_t Identity;
        ActorAnimationProxy& Animation;
        ControlMaterialProxy& Looks;
    };

    // the views that are in a state
    struct ReactiveStateInfo
    {
        ECS::Query AbsenceQuery;
        std::vector<Entity> Entities;
    };

    void UpdateMovement();
    void UpdateVisibility();
    void UpdateActions();
    void ShowExecutions();
    void ShowHits();
    void UpdateLife();
    void UpdateLooks();
    void UpdateSpawning();

    bool IsOwn(const Actor& actor);

    // Nothing for an identity without such a view. An error skips this actor only.
    template <class Visit>
    void WithActor(std::uint32_t identity, const Visit& visit);

    // in each frame in which the server tells of the state
    template <class TState, class Apply>
    void UpdateState(const Apply& applyState);

    // when the state comes, or always while it lasts; and when it has gone
    template <class TState, class Apply, class Remove>
    void UpdateStateReactive(const Apply& applyState, const Remove& removeState, bool applyAlways = false);

    template <class TState>
    ECS::Query& PresenceQuery();

    const IdentityMap& _identityMap;
    const Teams::UpdateTeammateSystem& _teammates;
    PredictedBlows _predictedBlows;

    ECS::Query _moving;
    ECS::Query _shown;
    ECS::Query _ownWithoutCast;
    ECS::Query _executions;
    ECS::Query _damage;
    std::unordered_map<std::type_index, ECS::Query> _states;
    std::unordered_map<std::type_index, ReactiveStateInfo> _reactiveStates;
};

}
