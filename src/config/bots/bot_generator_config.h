#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// How the bots of one strength are made.
class BotGeneratorConfig : public Lib::Engine::Asset
{
public:
    AB<Configs::BotConfig> BotConfig;

    static void Describe(Lib::Engine::TypeBuilder<BotGeneratorConfig>& type);
};

}
