#pragma once

#include "battle/foundation/world/system_groups.h"

// Who attacks automatically, and from when on.
namespace Mechanic::Battle::Impl::Shared::System
{

class CastingInterruptSystem;
class CastingSystem;
class OffendedTargetsSystem;

// Ends attacks that were aimed by hand. The fighter goes on with his last target, or forgets whom he attacked after any
// other ability.
class ManualAttackInterruptSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<EffectSystemGroup>().Before<CastingSystem>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    OffendedTargetsSystem* _offendedTargets = nullptr;
    ECS::Query _finished;
    ECS::Query _stunned;
};

// Lets fighters who are free again attack again, and all who attack automatically use their weapon in each tick.
class AutoAttackResumeSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<EffectSystemGroup>().Before<AimSystemGroup, CastingInterruptSystem>();
    }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    CastingSystem* _casting = nullptr;
    ECS::Query _paused;
    ECS::Query _pausedByRadius;
    ECS::Query _attacking;
};

}
