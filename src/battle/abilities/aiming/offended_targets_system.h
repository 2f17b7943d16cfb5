#pragma once

#include "battle/foundation/world/system_groups.h"

namespace Mechanic::Battle::Impl::Shared::System
{

// Fighters remember whom they have attacked, in the order of the first attack and as long as the victims live, so that
// they can go on attacking after they have aimed by hand.
class OffendedTargetsSystem final : public ECS::System
{
public:
    explicit OffendedTargetsSystem(bool isInAttackPreparation) : _isInAttackPreparation(isInAttackPreparation) {}

    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::SimulationSystemGroup>().After<EffectSystemGroup>(); }

    // After a manual attack the last victim is the first choice. Otherwise automatic aiming chooses.
    void StartAutoAttackAtOffendedTargetIfAny(Entity fighter, bool afterManualAttack);
    void ClearOffendedTargets(Entity fighter);

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void Remember(Entity attacker, Entity victim);
    void Attack(Entity fighter, Entity target);

    const bool _isInAttackPreparation;
    ECS::Query _actorAttackEvents;
    ECS::Query _offendedTargets;
};

}
