/*
 * Gives abilities combinable bit flags and tests whether two sets of them overlap.
 */
#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// What an ability is good for. Bots choose by it.
enum class AbilityTag : std::int64_t
{
    None = 0,
    Offense = 2,
    Movement = 4,
    Heal = 8,
    Control = 16,
    GoodAgainstControl = 32,
    InConstraintRadius = 64,
    OffenseNotTargeted = 128,
};
void Describe(Lib::Engine::EnumBuilder<AbilityTag>& values);

struct AbilityTagExtensions
{
    static constexpr AbilityTag GetIntersection(AbilityTag current, AbilityTag other)
    {
        return AbilityTag(std::int64_t(current) & std::int64_t(other));
    }
    static constexpr bool IsIntersecting(AbilityTag current, AbilityTag other)
    {
        // One common bit is enough: Offense and Heal (10) against Heal and Control (24) leaves 8.
        // None intersects nothing, not even itself.
        return GetIntersection(current, other) != AbilityTag::None;
    }
};

}
