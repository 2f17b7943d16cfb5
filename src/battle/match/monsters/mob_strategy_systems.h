#pragma once

#include "battle/match/monsters/mob_system_group.h"
#include "config/forward.h"

#include <cstddef>
#include <unordered_map>

// What a monster casts while its prey is in range. Cooldowns and permissions are the business of the casting.
namespace Mechanic::Battle::Impl::Shared::System
{

class UpdateMobBrain;

class AMobStrategySystem : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<MobSystemGroup>().After<UpdateMobBrain>(); }

protected:
    // `strategy` is the component of the monsters that it serves
    AMobStrategySystem(ECS::ComponentType strategy, bool isInAttackPreparation)
        : _strategy(strategy),
          _isInAttackPreparation(isInAttackPreparation)
    {}

    void OnCreate() override;

    // True when a cast has begun that ends by itself. A held one is released by ExecuteAbilitySystem.
    bool Cast(Entity mob, const Configs::AbilityConfig& ability);

    ECS::Query _attackers;

private:
    const ECS::ComponentType _strategy;
    const bool _isInAttackPreparation;
    CastingSystem* _castingSystem = nullptr;
};

// always the same card
class MobOneSkillStrategySystem final : public AMobStrategySystem
{
public:
    explicit MobOneSkillStrategySystem(bool isInAttackPreparation);

protected:
    void OnUpdate() override;
};

// one card for a prey within its aim, another beyond
class MobMeleeRangedStrategySystem final : public AMobStrategySystem
{
public:
    explicit MobMeleeRangedStrategySystem(bool isInAttackPreparation);

protected:
    void OnUpdate() override;
};

// The cards in turn. A monster waits for the one that is next, and goes on with it in its next fight.
class MobCircleSkillStrategySystem final : public AMobStrategySystem
{
public:
    explicit MobCircleSkillStrategySystem(bool isInAttackPreparation);

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    ECS::Query _castResultGroup;
    std::unordered_map<Entity, std::size_t> _circleStrategyIndex;
};

}
