#pragma once

#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// Short competitions between few players.
class MicroLeagueConfig : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<MicroLeagueConfig>& type);
};

}
