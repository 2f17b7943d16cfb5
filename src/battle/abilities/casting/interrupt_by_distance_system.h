/*
 * A per-tick check that turns the nearness of a visible enemy into interrupt events, scheduled
 * before CastingInterruptSystem so that those for casts are there when it runs.
 */
#pragma once

#include "battle/foundation/world/system_groups.h"

namespace Mechanic::Battle::Impl::Shared
{

class IVisibility;

}

namespace Mechanic::Battle::Impl::Shared::System
{

class CastingInterruptSystem;

// Some casts and concentrations end when the player sees an enemy player near him.
class InterruptByDistanceSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<EffectSystemGroup>().Before<CastingInterruptSystem>(); }

    explicit InterruptByDistanceSystem(IVisibility& visibility) : _visibility(visibility) {}

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    bool IsEnemyNear(Entity player, float distance);

    // Held by reference, so it has to outlive this system.
    IVisibility& _visibility;
    ECS::Query _playersWithCasting;
    ECS::Query _playersWithConcentration;
};

}
