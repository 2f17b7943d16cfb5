#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// The numbers of a fighter that equipment and statuses change; named after their components. The table in
// battle/stats/stat_table.cpp says how each is calculated.
enum class StatType : std::uint8_t
{
    Attack,
    AttackWeapon,
    CriticalAmount,
    CriticalChance,
    Defence,
    DefenceSkills,
    DefenceWeapon,
    HealthMax,
    Leech,
    Mastery,
    Resistance,
    Soak,
    SpeedMax,
    VisibilityRadius,
    VisionRadius,
    Vulnerability,
};
inline constexpr int StatCount = 16;

// Files name them by their modifiers: "AttackModifier".
void Describe(Lib::Engine::EnumBuilder<StatType>& values);

}
