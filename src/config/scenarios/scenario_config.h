#pragma once

#include "engine/assets/asset.h"

#include <string>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// How one match unfolds.
class ScenarioConfig : public Lib::Engine::Asset
{
public:
    std::string ScenarioName;

    static void Describe(Lib::Engine::TypeBuilder<ScenarioConfig>& type);
};

}
