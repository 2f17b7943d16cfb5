#pragma once

#include "config/abilities/consumable_family.h"
#include "engine/assets/asset.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// What a fighter uses up in a battle.
class AConsumableConfig : public Lib::Engine::Asset
{
public:
    Consumables::ConsumableFamily ConsumableFamily{};
    // the most that a fighter carries
    std::int32_t Capacity = 0;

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
