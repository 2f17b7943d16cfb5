#pragma once

#include "battle/abilities/nodegraph/parameter_bag.h"
#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// Everything that a fighter casts: how, at whom, and the effect that does the work.
class AbilityConfig : public Lib::Engine::Asset
{
public:
    // its caster may turn to a target behind an obstacle
    bool CanUseAbilityThroughColliders = false;

    // values that its effects read by name, before those of their own graphs
    Lib::NodeGraph::ParameterBag Parameters;

    static void Describe(Lib::Engine::TypeBuilder<AbilityConfig>& type);
};

}
