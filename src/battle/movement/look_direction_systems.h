#pragma once

#include "battle/foundation/world/system_groups.h"

#include <optional>

// Where fighters look.
namespace Mechanic::Battle::Impl::Shared::System
{

class DirectionLockSystem;
class UpdateLookDirectionSystem;

// The direction that a player aimed in ends with the cast that he aimed.
class RemoveManualCastingDirectionSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<AimSystemGroup>().Before<UpdateLookDirectionSystem>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _leftOver;
};

// Turns the living to their target, or else to where the player aims, or else to where steering wants.
class UpdateLookDirectionSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<AimSystemGroup>().After<DirectionLockSystem>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    std::optional<Vector2> WantedDirection(Entity fighter, Vector2 position, bool allowManualRotate);

    ECS::Query _fighters;
};

}
