#pragma once

#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// When and where monsters appear during a match.
class MobSpawnConfig : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<MobSpawnConfig>& type);
};

}
