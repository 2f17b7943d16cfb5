#pragma once

#include "engine/assets/asset.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// What a fighter uses up in a battle.
class AConsumableConfig : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<AConsumableConfig>& type);
};

class ConsumableConfig : public AConsumableConfig
{
public:
    static void Describe(Lib::Engine::TypeBuilder<ConsumableConfig>& type);
};

class PowerUpConfig : public AConsumableConfig
{
public:
    static void Describe(Lib::Engine::TypeBuilder<PowerUpConfig>& type);
};

}
