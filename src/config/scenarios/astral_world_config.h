#pragma once

#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// How players start: unseen, and free to choose their place.
class AstralWorldConfig : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<AstralWorldConfig>& type);
};

}
