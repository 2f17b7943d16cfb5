#pragma once

#include "battle/abilities/effects/action_ports.h"
#include "battle/abilities/effects/data_ports.h"
#include "battle/stats/damage_settings.h"

#include <cstdint>
#include <limits>

// Nodes that change somebody's health at once: who is triggered next finds him so.
namespace Mechanic::Battle::Impl::Shared::Graph
{

// One hit of the caster. It asks neither for teams nor for life: what stands before the node has chosen the victim.
class InstantDamage final : public NodeConfig
{
public:
    TriggerInputPort Invoke;
    // A share of the victim's maximum is taken as it is; an amount depends on the stats of both sides.
    DataInputPort<float> Amount = 1;
    Configs::DamageType DamageType = Configs::DamageType::TrueDamage;
    Configs::ValueChangeType ValueChangeType = Configs::ValueChangeType::Absolute;
    bool ApplyDefense = false;
    bool CritChance = false;
    bool IgnoreLeech = false;
    // How much the caster's attack counts. Content must say it: 0 is an answer too.
    DataInputPort<float> StatMultiplier = std::numeric_limits<float>::quiet_NaN();

    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<InstantDamage>& type);

private:
    void DealDamage(const EffectContext& context, Entity victim) const;
    bool IsImmune(const ECS::EntityManager& entities, Entity victim) const;
    // a share may be more than 16 bits hold
    std::int32_t GetAmount(const EffectContext& context, Entity victim, bool& isCrit) const;
    void ProcessLeach(ECS::ISystemEnvironment& environment, Entity caster, std::int32_t damage,
                      std::int32_t victimHealth) const;
    static void EmitDamage(ECS::EntityManager& entities, const Component::Effect::EffectComponent& effect,
                           Entity victim, std::int32_t amount, bool isCrit);
};

// Only for the living.
class InstantHeal final : public NodeConfig
{
public:
    TriggerInputPort Invoke;
    Configs::ValueChangeType ValueChangeType = Configs::ValueChangeType::Absolute;
    DataInputPort<float> Amount = 1;

    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<InstantHeal>& type);

private:
    void Heal(const EffectContext& context, Entity target) const;
};

// Whoever is triggered dies in this tick, or is knocked down, whatever his health.
class InstantDeath final : public NodeConfig
{
public:
    TriggerInputPort Invoke;

    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<InstantDeath>& type);
};

}
