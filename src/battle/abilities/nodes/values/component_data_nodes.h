/*
 * Declares nodes that turn an entity into plain numbers for other nodes: its health as amount,
 * maximum and fraction, and its attack. They store no results, so what they give depends on the
 * entity at the time of the read.
 */
#pragma once

#include "battle/abilities/effects/entity_ports.h"
#include "battle/foundation/components/life_components.h"

// The numbers of a fighter or another actor. Where there is none, they are 0.
namespace Mechanic::Battle::Impl::Shared::Graph
{

class GetHealthNode final : public NodeConfig
{
public:
    ComponentInputPort<Component::Stats::Health> Entity;
    DataOutputPort<int> HealthValue;
    DataOutputPort<int> MaxHealthValue;
    DataOutputPort<float> HealthFraction;

    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<GetHealthNode>& type);
};

class GetSkillPowerNode final : public NodeConfig
{
public:
    // Typed by health although the attack is what is wanted.
    ComponentInputPort<Component::Stats::Health> Entity;
    DataOutputPort<int> SkillPower;

    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<GetSkillPowerNode>& type);
};

}
