#pragma once

#include "battle/foundation/world/system_groups.h"

namespace Mechanic::Battle::Impl::Shared::System
{

// Tells each fighter what he may do in the next tick: everything that neither a stun, nor a concentration, nor his
// cast forbids.
class UpdateActionPermissionsSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::SimulationSystemGroup>().After<EffectSystemGroup>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _fighters;
};

}
