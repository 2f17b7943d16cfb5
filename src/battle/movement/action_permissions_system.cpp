#include "battle/movement/action_permissions_system.h"

#include "battle/foundation/components/casting_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/status_components.h"

namespace Mechanic::Battle::Impl::Shared::System
{

using Component::Casting::CastingComponent;
using Component::Motion::Status::ConcentrationStatus;
using Component::Motion::Status::StunStatus;
using Component::Movement::ActionPermissions;

void UpdateActionPermissionsSystem::OnCreate() { _fighters = MakeQuery().All<ActionPermissions>(); }

void UpdateActionPermissionsSystem::OnUpdate()
{
    auto& entities = EntityManager();
    _fighters.ForEach([&](Entity fighter, ActionPermissions& permissions) {
        if (entities.Has<StunStatus>(fighter))
        {
            permissions = {};
            return;
        }

        permissions = {.AllowManualRotate = true,
                       .AllowWalk = true,
                       .AllowRegularCast = true,
                       .AllowInstantConsumableCast = true,
                       .AllowUpdateCast = true};
        if (auto* concentration = entities.Find<ConcentrationStatus>(fighter))
            permissions.ApplyRestrictions(*concentration);
        if (auto* casting = entities.Find<CastingComponent>(fighter))
            permissions.ApplyRestrictions(*casting);
    });
}

}
