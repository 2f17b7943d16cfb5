#pragma once

#include "client/battle/identities/identity_proxy.h"
#include "engine/ecs/system.h"
#include "engine/ecs/system_group.h"

namespace Mechanic::Battle::Impl::Client::System
{

class TransformSystemGroup;

// Ties ropes to the actors that the server names. It may name others at any time, and some that this client doesn't
// know yet.
class VfxRopeSystem final : public Lib::Engine::ECS::System
{
public:
    static void Declare(Lib::Engine::ECS::SystemSchedule& runs)
    {
        runs.In<Lib::Engine::ECS::PresentationSystemGroup>().After<TransformSystemGroup>();
    }

    explicit VfxRopeSystem(const IdentityMap& identities) : _identities(identities) {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    const IdentityMap& _identities;
    Lib::Engine::ECS::Query _received;
    Lib::Engine::ECS::Query _shown;
};

}
