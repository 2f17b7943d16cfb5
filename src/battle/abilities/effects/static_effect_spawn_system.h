/*
 * Declares a system of the simulation group that turns spawner components into effects.
 */
#pragma once

#include "battle/foundation/battle_types.h"
#include "engine/ecs/system_group.h"

namespace Mechanic::Battle::Impl::Shared
{

namespace Component
{

class IdentityFabric;

}

namespace System
{

// Starts the effects of altars, once for each.
class StaticEffectSpawnSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::SimulationSystemGroup>(); }

    explicit StaticEffectSpawnSystem(Component::IdentityFabric& identityFabric) : _identityFabric(identityFabric) {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _spawners;
    // Handed to CreateEffect at each spawn. It is only a reference, so the fabric must outlive the
    // system.
    Component::IdentityFabric& _identityFabric;
};

}

}
