#pragma once

#include "battle/abilities/nodegraph/graph_config.h"
#include "battle/actors/monster_family.h"
#include "battle/foundation/components/vfx_attach_place.h"
#include "battle/foundation/space/transform_component.h"
#include "config/ab/ab.h"
#include "config/forward.h"
#include "engine/assets/ref.h"
#include "engine/base/ordered_map.h"

#include <vector>

namespace Mechanic::Battle::Impl::Shared::Graph
{

class IEcsNode;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

// The graph of an effect.
class EffectConfig : public Lib::NodeGraph::GraphConfig
{
public:
    // how the effect follows its subject
    Component::Space::FollowParentModes InheritTransform = Component::Space::FollowParentModes::Nothing;

    // shown on whom it hits critically
    Lib::Engine::Ref<VFxForDuration> DefaultCritVfx;
    Component::Effect::VfxAttachPlace CritVfxAttachPlace = Component::Effect::VfxAttachPlace::None;
    Lib::Engine::Map<Actor::MonsterFamily, Lib::Engine::Ref<VFxForDuration>> CritVfxOverrides;

    // The nodes with entities, each after those it depends on. Their places are the same wherever the graph is loaded:
    // components name nodes by them.
    std::vector<Graph::IEcsNode*> EcsNodes;

    // A graph without a beginning gets one.
    void OnEnable() override;

    static void Describe(Lib::Engine::TypeBuilder<EffectConfig>& type);

protected:
    // A loop is an InvalidOperationError.
    void Deserialize() override;
};

using ABEffectConfig = AB<EffectConfig>;

}
