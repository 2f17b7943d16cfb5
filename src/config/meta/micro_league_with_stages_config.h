#pragma once

#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// Micro-leagues that go over several stages.
class MicroLeagueWithStagesConfig : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<MicroLeagueWithStagesConfig>& type);
};

}
