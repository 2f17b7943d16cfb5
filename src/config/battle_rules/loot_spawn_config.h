#pragma once

#include "config/battle_rules/spawn_config.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// When and where loot appears during a match.
class LootSpawnConfig final : public ISpawnConfig
{
public:
    static void Describe(Lib::Engine::TypeBuilder<LootSpawnConfig>& type);
};

}
