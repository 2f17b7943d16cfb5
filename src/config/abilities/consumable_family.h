/*
 * Sorts consumables into families; the numbers are plain values, not bits to combine.
 */
#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Configs::Consumables
{

enum class ConsumableFamily : std::int32_t
{
    Generic = 10,
    Heal = 20,
    Cooldown = 30,
};
void Describe(Lib::Engine::EnumBuilder<ConsumableFamily>& values);

}
