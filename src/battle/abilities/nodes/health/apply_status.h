#pragma once

#include "battle/abilities/effects/ab_input_port.h"
#include "battle/abilities/effects/action_ports.h"
#include "battle/abilities/effects/i_ecs_node.h"
#include "battle/stats/status/status_config.h"
#include "engine/ecs/buffer.h"

#include <optional>

namespace Mechanic::Battle::Impl::Shared::Graph
{

// Puts a status on everybody who is named to it.
//
// - The status holds as long as its span lasts, and `IndependentDuration` longer. A trigger is a span that ends at
// once.
// - With the effect all its spans end. Its statuses outlive it.
// - Nobody gets the status twice of one node: his next span starts it anew.
class ApplyStatus final : public NodeConfig, public IEcsNode
{
public:
    // a target and the status's holder, which may have ended by itself
    struct TargetAndStatusHolder
    {
        Entity Target;
        Entity StatusHolder;
    };
    using StatusHolders = ECS::Buffer<TargetAndStatusHolder>;

    WhileInputPort While;
    // asked when a span begins
    DataInputPort<bool> ShouldApply = true;
    // in seconds
    DataInputPort<float> IndependentDuration;
    // replaces the config's own amount
    DataInputPort<std::optional<float>> Power;
    ABInputPort<Configs::StatusConfig> ParametrizedStatusConfig;
    // no config is no fault
    bool IgnoreIfNull = false;

    void OnEnable() override;
    Entity Spawn(const EffectContext& context) override;
    void TearDown(const EffectContext& context) override;

    static void Describe(Lib::Engine::TypeBuilder<ApplyStatus>& type);

private:
    void OnStart(const EffectContext& context, Entity target) const;
    void OnFinish(const EffectContext& context, Entity target) const;

    const Configs::StatusConfig* GetStatusConfig(const EffectContext& context) const;
    // those that still exist
    StatusHolders& GetStatusHolders(const EffectContext& context) const;
    // null without one
    Entity FindStatusHolder(const EffectContext& context, Entity target) const;
};

}
