#pragma once

#include "config/forward.h"
#include "engine/assets/asset.h"

#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// The simulated competitors of a micro-league.
class MicroLeagueScenariosConfig : public Lib::Engine::Asset
{
public:
    std::vector<MicroLeague::ScenarioConfig*> Scenarios;
    std::vector<MicroLeague::ScenarioConfig*> ObligatoryScenarios; // in every one

    static void Describe(Lib::Engine::TypeBuilder<MicroLeagueScenariosConfig>& type);
};

}
