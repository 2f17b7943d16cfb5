#pragma once

#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// All classes, and the one for players without any.
class PlayerClassSetConfig : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<PlayerClassSetConfig>& type);
};

}
