#pragma once

#include "battle/foundation/world/system_groups.h"

namespace Mechanic::Battle::Impl::Shared::System
{

class CastingSystem;

// Ends casts and automatic attacks when something happens to the fighter, or to his aim.
class CastingInterruptSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<EffectSystemGroup>().Before<CastingSystem>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    // each shows the interruption; the second also ends all that was aimed and intended
    void EndCast(Entity caster);
    void EndCastWithAim(Entity caster);

    CastingSystem* _casting = nullptr;
    ECS::Query _casters;
    ECS::Query _interruptedAutoAttackers;
    ECS::Query _silencedCasters;
    ECS::Query _castersWithoutAim;
    ECS::Query _autoAttackersWithoutAim;
    ECS::Query _attackEvents;
    ECS::Query _interruptEvents;
    ECS::Query _aimingFighters;
};

}
