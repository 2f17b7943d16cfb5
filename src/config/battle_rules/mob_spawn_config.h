#pragma once

#include "config/battle_rules/spawn_config.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// When and where monsters appear during a match.
class MobSpawnConfig final : public ISpawnConfig
{
public:
    static void Describe(Lib::Engine::TypeBuilder<MobSpawnConfig>& type);
};

}
