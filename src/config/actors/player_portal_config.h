#pragma once

#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs::Actor
{

// The portal that marks a start position.
class PlayerPortalConfig : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<PlayerPortalConfig>& type);
};

}
