#pragma once

#include "battle/foundation/world/system_groups.h"

namespace Mechanic::Battle::Impl::Shared::System
{

class CastingInterruptSystem;
class EffectSystem;

// Ends concentrations, with the effects that they keep alive, when their fighters fall or are disturbed.
class ConcentrationInterruptSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<EffectSystemGroup>().Before<CastingInterruptSystem>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void Interrupt(Entity fighter, Entity effect);

    EffectSystem* _effects = nullptr;
    ECS::Query _interrupted;
    ECS::Query _actorAttackEvents;
    ECS::Query _interruptEvents;
    ECS::Query _actorMove;
};

}
