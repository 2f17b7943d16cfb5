#pragma once

#include "config/actors/actor_config.h"

namespace Mechanic::Battle::Impl::Shared::Configs::Actor
{

// Actors that can be summoned with a preview.
class ASummonActorConfig : public ActorConfig
{
public:
    static void Describe(Lib::Engine::TypeBuilder<ASummonActorConfig>& type);
};

}
