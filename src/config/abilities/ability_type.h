/*
 * Numbers the sources of an ability explicitly, so that reordering the lines doesn't change the
 * values.
 */
#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// Where an ability comes from.
enum class AbilityType : std::int32_t
{
    Attack = 0,
    Skill = 1,
    Maneuver = 2,
    Consumable = 3,
    PowerUp = 4,
};
void Describe(Lib::Engine::EnumBuilder<AbilityType>& values);

}
