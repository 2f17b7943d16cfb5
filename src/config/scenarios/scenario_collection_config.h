#pragma once

#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// The game modes of the battle.
class ScenarioCollectionConfig : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<ScenarioCollectionConfig>& type);
};

}
