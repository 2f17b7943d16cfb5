#pragma once

#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs::Actor
{

// Whether an actor of the level takes part in a battle.
class ActorCategorySpawnConfig : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<ActorCategorySpawnConfig>& type);
};

}
