#pragma once

#include "config/stats/stats_modifier.h"
#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// How one kind of bot behaves and what it wears.
class BotConfig : public Lib::Engine::Asset
{
public:
    Configs::StatsModifier StatsModifier;

    static void Describe(Lib::Engine::TypeBuilder<BotConfig>& type);
};

}
