#pragma once

#include "client/presentation/panels/attach_stats_system.h"

namespace Mechanic::Battle::Impl::Client::System
{

// The player's own panel lies on top, and would hide an opponent's in a melee. So it rises above those that it would
// cover, and sinks back as soon as there is room.
class LiftOwnPanelSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<UpdateAttachedUiPositionSystem, StatsPanelVisibilitySystem>();
    }

    explicit LiftOwnPanelSystem(const AttachStatsSystem& panels) : _panels(panels) {}

private:
    void OnUpdate() override;
    float FindFreeLift(const StatsPanelProxy& own) const;

    const AttachStatsSystem& _panels;
    float _lift = 0; // in units of the canvas
};

}
