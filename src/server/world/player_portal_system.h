/*
 * Declares a system that sets up portals when it is created and clears them on request.
 * DestroyAllPortals only raises a flag and the removal waits for OnUpdate, so the call itself
 * changes nothing in the world.
 */
#pragma once

#include "battle/foundation/identity/identity_fabric.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system.h"

namespace Mechanic::Battle::Impl::Server
{
class StartPositionProvider;
}

namespace Mechanic::Battle::Impl::Shared::System
{

// Marks the start positions that the match offers, until everybody has deployed.
class PlayerPortalSystem final : public ECS::System
{
public:
    PlayerPortalSystem(const Server::StartPositionProvider& startPositions, Component::IdentityFabric& identities)
        : _startPositions(startPositions),
          _identities(identities)
    {}

    // in the next tick
    void DestroyAllPortals() { _destroyPortals = true; }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    // Held by reference, like the fabric below, so both must outlive the system.
    const Server::StartPositionProvider& _startPositions;
    Component::IdentityFabric& _identities;
    ECS::Query _portals;
    bool _destroyPortals = false;
};

}
