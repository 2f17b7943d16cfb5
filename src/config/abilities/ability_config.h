#pragma once

#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// Everything that a fighter casts: how, at whom, and the effect that does the work.
class AbilityConfig : public Lib::Engine::Asset
{
public:
    // its caster may turn to a target behind an obstacle
    bool CanUseAbilityThroughColliders = false;

    static void Describe(Lib::Engine::TypeBuilder<AbilityConfig>& type);
};

}
