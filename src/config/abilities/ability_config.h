#pragma once

#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// Everything that a fighter casts: how, at whom, and the effect that does the work.
class AbilityConfig : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<AbilityConfig>& type);
};

}
