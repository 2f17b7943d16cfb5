#pragma once

#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// What a bot strives for.
class BotPreset : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<BotPreset>& type);
};

// What the commander of a squad of bots strives for.
class BotCommanderPreset : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<BotCommanderPreset>& type);
};

}
