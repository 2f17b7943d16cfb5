#pragma once

#include "client/battle/identities/identity_proxy.h"
#include "client/battle/world/client_system_groups.h"

namespace Mechanic::Battle::Impl::Client::System
{

class UpdateActorAnimationSystem;

namespace Teams
{
class UpdateTeammateSystem;
}

// Marks the views of actors that nobody of the player's team sees with TagHiddenByVisibilitySystem. The mark stays
// until the actor's next data. Whom the camera follows is never hidden.
class ActorsVisibilitySystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>()
            .After<Teams::UpdateTeammateSystem>()
            .Before<TransformSystemGroup, UpdateActorAnimationSystem>();
    }

    ActorsVisibilitySystem(const IdentityMap& identities, const Teams::UpdateTeammateSystem& teammates)
        : _identityMap(identities),
          _updateTeammateSystem(teammates)
    {}

private:
    void OnCreate() override;
    void OnUpdate() override;

    const IdentityMap& _identityMap;
    const Teams::UpdateTeammateSystem& _updateTeammateSystem;
    ECS::Query _serverVisibleEntitiesGroup;
};

}
