#pragma once

#include "config/actors/actor_config.h"

namespace Mechanic::Battle::Impl::Shared::Configs::Actor
{

// The portal that marks a start position.
class PlayerPortalConfig : public ActorConfig
{
public:
    static void Describe(Lib::Engine::TypeBuilder<PlayerPortalConfig>& type);
};

}
