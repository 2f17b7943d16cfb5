#pragma once

#include "config/actors/monster_family.h"
#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs::Actor
{

// A battle object that is no player.
class ActorConfig : public Lib::Engine::Asset
{
public:
    Actor::MonsterFamily MonsterFamily = Actor::MonsterFamily::Default;

    static void Describe(Lib::Engine::TypeBuilder<ActorConfig>& type);
};

}
