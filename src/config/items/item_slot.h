#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// Where an item is worn.
enum class ItemSlot : std::int32_t
{
    None = 0,
    Body = 1,
    Head = 2,
    Legs = 3,
    Ring = 4,
    Wings = 5,
    Weapon = 6,
};
void Describe(Lib::Engine::EnumBuilder<ItemSlot>& values);

}

namespace Mechanic::Battle::Impl::Shared::Component::Loot
{

// What a new item is to the one worn.
enum class ItemComparison : std::int32_t
{
    Better = 0,
    Neutral = 1,
    Worse = 2,
};

}
