#pragma once

#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs::Actor
{

// Actors that can be summoned with a preview.
class ASummonActorConfig : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<ASummonActorConfig>& type);
};

}
