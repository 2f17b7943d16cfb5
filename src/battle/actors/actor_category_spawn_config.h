#pragma once

#include "engine/assets/asset.h"

#include <string>

namespace App::Client::Shared::ABTesting
{

class IABTestingFlagsProvider;

}

namespace Mechanic::Battle::Impl::Shared::Configs::Actor
{

// Whether an actor of the level takes part in a battle.
class ActorCategorySpawnConfig : public Lib::Engine::Asset
{
public:
    float Probability = 1;
    // a flag or its beginning; blank: flags don't matter
    std::string ABFlagRequired;
    bool ABFlagHasToBeAbsent = false;

    // Draws anew at each call. The flags are those of the battle.
    bool ShouldSpawn(const App::Client::Shared::ABTesting::IABTestingFlagsProvider& flags) const;

    static void Describe(Lib::Engine::TypeBuilder<ActorCategorySpawnConfig>& type);
};

}
