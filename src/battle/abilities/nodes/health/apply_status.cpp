#include "battle/abilities/nodes/health/apply_status.h"

#include "battle/abilities/effects/combat_rules.h"
#include "battle/abilities/effects/graph_node_reference.h"
#include "battle/foundation/components/lifecycle_components.h"
#include "engine/ecs/entity_manager.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Component::Effect::GraphNodeReference;
using Component::Lifecycle::TimelineComponent;

void ApplyStatus::OnEnable()
{
    NodeConfig::OnEnable();
    While.Bind([this](const EffectContext& context, Entity target) { OnStart(context, target); },
               [this](const EffectContext& context, Entity target) { OnFinish(context, target); });
}

Entity ApplyStatus::Spawn(const EffectContext& context)
{
    auto& entities = context.EntityManager();
    auto entity = entities.CreateEntity(ECS::Archetype::Of<GraphNodeReference, StatusHolders>());
    entities.Set(entity, GraphNodeReference(context.EffectComponent.EffectConfig, context.Effect, *this));
    return entity;
}

void ApplyStatus::TearDown(const EffectContext& context)
{
    auto& holders = GetStatusHolders(context);
    for (auto& holder : holders)
        context.EntityManager().Get<TimelineComponent>(holder.StatusHolder).IsPaused = false;
    holders.Clear();
}

void ApplyStatus::OnStart(const EffectContext& context, Entity target) const
{
    auto& entities = context.EntityManager();
    auto* config = GetStatusConfig(context);
    if (!config || !ShouldApply.GetValue(context))
        return;

    auto holder = FindStatusHolder(context, target);
    if (holder == Entity::Null)
    {
        holder = config->CreateStatusHolder(entities, context.Effect, target, Power.GetValue(context),
                                            IndependentDuration.GetValue(context));
        if (holder != Entity::Null)
            GetStatusHolders(context).Add({target, holder});
        return;
    }

    // it waits for the end of the immunity
    if (config->IsNegative() && IsImmuneToStatuses(entities, target))
    {
        entities.Add<ECS::Disabled>(holder);
        return;
    }

    entities.Remove<ECS::Disabled>(holder);
    auto& timeline = entities.Get<TimelineComponent>(holder);
    timeline.CurrentFrame = 0;
    timeline.IsPaused = true;
}

void ApplyStatus::OnFinish(const EffectContext& context, Entity target) const
{
    auto& entities = context.EntityManager();
    auto* config = GetStatusConfig(context);
    auto holder = config ? FindStatusHolder(context, target) : Entity::Null;
    if (holder == Entity::Null)
        return;

    if (config->IsNegative() && IsImmuneToStatuses(entities, target))
        return entities.DestroyEntity(holder);

    entities.Remove<ECS::Disabled>(holder);
    entities.Get<TimelineComponent>(holder).IsPaused = false;
}

const Configs::StatusConfig* ApplyStatus::GetStatusConfig(const EffectContext& context) const
{
    auto* config = ParametrizedStatusConfig.GetValue(context);
    if (!config && !IgnoreIfNull)
        LogError(ToString(), "Status Is Null");
    return config;
}

ApplyStatus::StatusHolders& ApplyStatus::GetStatusHolders(const EffectContext& context) const
{
    auto& entities = context.EntityManager();
    auto& holders = entities.Get<StatusHolders>(GetEntity(context));
    for (int i = holders.Count() - 1; i >= 0; --i)
        if (!entities.IsAlive(holders[i].StatusHolder))
            holders.RemoveAtSwapBack(i);
    return holders;
}

Entity ApplyStatus::FindStatusHolder(const EffectContext& context, Entity target) const
{
    auto& holders = GetStatusHolders(context);
    auto* found = std::ranges::find(holders, target, &TargetAndStatusHolder::Target);
    return found == holders.end() ? Entity::Null : found->StatusHolder;
}

void ApplyStatus::Describe(Lib::Engine::TypeBuilder<ApplyStatus>& type)
{
    type.Define<NodeConfig>({
        FIELD(While),
        FIELD(ShouldApply),
        FIELD(IndependentDuration),
        FIELD(Power),
        FIELD(ParametrizedStatusConfig),
        FIELD(IgnoreIfNull),
    });
}

}
