/*
 * Answers a graph's questions about an actor's health and attack, worked out when an output is
 * read. OnEnable binds each output to a lambda that reads the Entity input, which yields the
 * entity together with its health. Current health is taken straight from that pair, while the
 * maximum and the attack are looked up on the entity by StatOf.
 */
#include "battle/abilities/nodes/values/component_data_nodes.h"

#include "battle/foundation/components/stat_components.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

using namespace Component::Stats;

namespace
{

// A missing component gives 0, so the reader can't tell it from a stat that really is 0.
template <class TStat>
int StatOf(const EffectContext& context, ECS::Entity entity)
{
    auto* stat = context.EntityManager().Find<TStat>(entity);
    return stat ? stat->Value : 0;
}

}

void GetHealthNode::OnEnable()
{
    NodeConfig::OnEnable();
    HealthValue.Bind([this](const EffectContext& context) { return Entity.GetValue(context).second.Value; });
    MaxHealthValue.Bind(
        [this](const EffectContext& context) { return StatOf<HealthMax>(context, Entity.GetValue(context).first); });
    HealthFraction.Bind([this](const EffectContext& context) {
        auto [entity, health] = Entity.GetValue(context);
        auto max = StatOf<HealthMax>(context, entity);
        // The test covers a missing maximum, too. Without the casts this would be a division of
        // whole numbers: 50 of 200 must give 0.25, not 0. There is no upper bound, so health above
        // the maximum gives more than 1.
        return max == 0 ? 0 : static_cast<float>(health.Value) / static_cast<float>(max);
    });
}

void GetSkillPowerNode::OnEnable()
{
    NodeConfig::OnEnable();
    // Only the entity of the pair is used; its health plays no part in the result.
    SkillPower.Bind(
        [this](const EffectContext& context) { return StatOf<Attack>(context, Entity.GetValue(context).first); });
}

void GetHealthNode::Describe(Lib::Engine::TypeBuilder<GetHealthNode>& type)
{
    type.Define<NodeConfig>({
        FIELD(Entity, .Tooltip = "Entity to get health values from."),
        FIELD(HealthValue, .Tooltip = "The current absolute health amount of the entity, or 0 if not available."),
        FIELD(MaxHealthValue, .Tooltip = "The current max health of the entity, or 0 if not available."),
        FIELD(HealthFraction, .Tooltip = "The current health fraction of an entity (1 - full health, 0.5 - half "
                                         "health, etc.). 0 if not available."),
    });
}

void GetSkillPowerNode::Describe(Lib::Engine::TypeBuilder<GetSkillPowerNode>& type)
{
    type.Define<NodeConfig>({
        FIELD(Entity, .Tooltip = "Entity to get stat values from."),
        FIELD(SkillPower),
    });
}

}
