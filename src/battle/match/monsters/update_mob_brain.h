#pragma once

#include "battle/match/monsters/mob_system_group.h"
#include "engine/ecs/command_buffer_systems.h"

namespace Mechanic::Battle::Impl::Shared::System
{

// Leads every monster through its states:
//
//     seeking -> chasing <-> attack -> waiting -> returning -> seeking, or chasing again
//
// - Aggression chooses whom it chases, and the strategies what it casts.
// - States change at the end of the tick, so all steps see the same ones. The last step has the last word: losing the
//   prey wins over reaching it.
// - One that can't walk neither waits nor returns.
class UpdateMobBrain final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<MobSystemGroup>(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void WaitForReturnCooldown(ECS::CommandBuffer& commands);
    void ReturnToSpawner(ECS::CommandBuffer& commands);
    void SeekPrey(ECS::CommandBuffer& commands, float chaseTime);
    void ChasePrey(ECS::CommandBuffer& commands);
    void AttackPrey(ECS::CommandBuffer& commands);
    void LosePrey(ECS::CommandBuffer& commands);

    bool IsPreyInAttackRange(Entity mob);
    bool KeepsPrey(ECS::CommandBuffer& commands, Entity mob);
    void GiveUp(ECS::CommandBuffer& commands, Entity mob);

    ECS::EndSimulationCommandBufferSystem* _endOfSimulation = nullptr;
    ECS::Archetype _timerArchetype;
    ECS::Query _finishedCooldowns;
    ECS::Query _returning;
    ECS::Query _provoked;
    ECS::Query _chasing;
    ECS::Query _attacking;
    ECS::Query _withPrey;
};

}
