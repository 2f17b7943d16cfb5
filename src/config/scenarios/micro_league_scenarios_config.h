#pragma once

#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// The simulated competitors of a micro-league.
class MicroLeagueScenariosConfig : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<MicroLeagueScenariosConfig>& type);
};

}
