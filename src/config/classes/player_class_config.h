#pragma once

#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// What a player fights as: base stats, skills and the first weapon.
class PlayerClassConfig : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<PlayerClassConfig>& type);
};

}
