#pragma once

#include "battle/foundation/world/system_groups.h"

namespace Mechanic::Battle::Impl::Shared::System
{

class UpdateLookDirectionSystem;

// Ends the time in which clients show a caster turned to where he has cast.
class DirectionLockSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<AimSystemGroup>().Before<UpdateLookDirectionSystem>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _locked;
};

}
