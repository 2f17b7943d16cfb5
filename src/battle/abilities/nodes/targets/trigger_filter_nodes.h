#pragma once

#include "battle/abilities/effects/action_ports.h"
#include "battle/abilities/effects/entity_ports.h"
#include "battle/abilities/nodes/targets/random_filter_part.h"
#include "battle/foundation/components/trigger_components.h"

#include <cstdint>

// They stand between what triggers and what acts on the target, and let some triggers through.
namespace Mechanic::Battle::Impl::Shared::Graph
{

// By the kind of the target.
class TriggerTargetTypeFilterNode final : public NodeConfig
{
public:
    enum class TargetTypes : std::int32_t
    {
        None = 0,
        Players = 1,
        Bosses = 2,
        Mobs = 4, // monsters that are no bosses
        AllMonsters = 510,
        Chests = 512,
    };

    TriggerInputPort Invoke;
    WhileInputPort While;
    TriggerOutputPort Targeted;
    TriggerOutputPort NotTargeted;
    // The kind counts at the end of a span, too: a mob that has become a boss meanwhile may never be finished.
    WhileOutputPort TargetedWhile;
    TargetTypes TargetOnly = TargetTypes::None;

    bool IsTargeted(const EffectContext& context, Entity target) const;

    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<TriggerTargetTypeFilterNode>& type);
};
void Describe(Lib::Engine::EnumBuilder<TriggerTargetTypeFilterNode::TargetTypes>& values);

// By chance.
class TriggerRandomFilterNode final : public NodeConfig
{
public:
    TriggerInputPort Invoke;
    TriggerOutputPort Filtered;
    Graph::RandomFilterPart RandomFilterPart;

    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<TriggerRandomFilterNode>& type);

private:
    bool Passes(const EffectContext& context, Entity target) const;
};

// So many triggers for each entity. The limiter's entity counts them, for all effects that share it; without one
// nothing passes.
class TriggerHitsPerEntityFilter final : public NodeConfig
{
public:
    ComponentInputPort<Component::Trigger::TriggerHitsLimiter> TriggerHitsLimiter;
    TriggerInputPort In;
    TriggerOutputPort Out;

    void OnEnable() override;
    static void Describe(Lib::Engine::TypeBuilder<TriggerHitsPerEntityFilter>& type);

private:
    // Counts the hit, if there is one left.
    bool TakeHit(const EffectContext& context, Entity target) const;
};

}
