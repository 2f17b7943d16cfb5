#pragma once

#include "battle/abilities/effects/entity_ports.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/components/trigger_components.h"
#include "battle/foundation/space/transform_component.h"

// What a graph can ask of the effect that runs it.
namespace Mechanic::Battle::Impl::Shared::Graph
{

// what fighters and other actors are known to carry
inline constexpr ExposedComponents ExposesActor =
    Exposes<Component::Space::TransformComponent, Component::Stats::Health, Component::Stats::HealthMax>;

class CasterNode final : public NodeConfig
{
public:
    EntityOutputPort CasterCharacter = ExposesActor;

    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<CasterNode>& type);
};

class AimNode final : public NodeConfig
{
public:
    EntityOutputPort AimCharacter = ExposesActor;

    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<AimNode>& type);
};

// whom the effect is on
class ContextCharacterNode final : public NodeConfig
{
public:
    EntityOutputPort ContextCharacter = ExposesActor;

    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<ContextCharacterNode>& type);
};

class InteractiveCastingNode final : public NodeConfig
{
public:
    DataOutputPort<float> Preparation;

    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<InteractiveCastingNode>& type);
};

// What an effect was given by the emitter that started it.
class SubEffectParametersNode final : public NodeConfig
{
public:
    // in degrees
    DataOutputPort<float> CurrentAngle;
    // counts the hits of all effects of the volley
    EntityOutputPort TriggerHitsLimiter = Exposes<Component::Trigger::TriggerHitsLimiter>;

    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<SubEffectParametersNode>& type);
};

}
