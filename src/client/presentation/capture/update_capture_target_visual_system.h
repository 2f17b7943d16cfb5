#pragma once

#include "client/battle/identities/identity_proxy.h"
#include "client/battle/world/client_system_groups.h"
#include "client/presentation/teams/relations.h"

#include <unordered_set>

namespace Mechanic::Battle::Impl::Client::System
{

class ActorsVisibilitySystem;

// Keeps what tells friend from foe on the ground in step with the server's data: the colours of fighters, and all that
// lies around a monster that can be captured. In frames without the player's own data his last ones hold.
class UpdateCaptureTargetVisualSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<ActorsVisibilitySystem>();
    }

    explicit UpdateCaptureTargetVisualSystem(const IdentityMap& identities) : _identityMap(identities) {}

private:
    void OnCreate() override;
    void OnUpdate() override;

    void UpdateTint(Entity data, std::int32_t team, Entity view);
    void UpdateTarget(Entity data, std::uint32_t identity, Entity view);
    void ShowCapture(std::uint32_t identity, bool isCaptured, Entity view);

    const IdentityMap& _identityMap;
    MainPlayerInfo _mainPlayer;
    std::unordered_set<std::uint32_t> _capturedTargets;
    ECS::Query _teamMembers;
    ECS::Query _targets;
    ECS::Query _deaths;
};

}
