/*
 * Hands the entity of the running effect to the other nodes of its graph, and answers how that
 * effect follows its parent.
 */
#include "battle/abilities/nodes/flow/effect_node.h"

#include "battle/abilities/effects/effect_config.h"
#include "engine/base/checked.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

using Component::Space::FollowParentModes;

FollowParentModes EffectNode::FollowParent() const
{
    // The setting belongs to the config that is the graph itself, so BaseGraph must be set and be
    // an EffectConfig.
    return Lib::Engine::CastTo<Configs::EffectConfig>(Lib::Engine::Deref(BaseGraph)).InheritTransform;
}

void EffectNode::OnEnable()
{
    NodeConfig::OnEnable();
    Effect.Bind([](const EffectContext& context) { return context.Effect; });
}

void EffectNode::Describe(Lib::Engine::TypeBuilder<EffectNode>& type)
{
    type.Define<NodeConfig>({
        FIELD(OnStart),
        FIELD(Effect),
    });
}

}
