/*
 * Numbers the actions a player can trigger and the events of such an action, each in one byte.
 */
#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

namespace Mechanic::Inventory::Model
{

// the player's buttons
enum class AbilityActionEnum : std::uint8_t
{
    Skill1 = 0,
    Skill2 = 1,
    Skill3 = 2,
    Maneuver = 3,
    Attack = 4,
    DebugSkillCard = 5,
    ExitAstralWorld = 6,
    SwitchWeapon = 7,
};
void Describe(Lib::Engine::EnumBuilder<AbilityActionEnum>& values);

// A zeroed value means Inactive here, whereas a zeroed AbilityActionEnum means Skill1.
enum class AbilityActionEventEnum : std::uint8_t
{
    Inactive = 0,
    Pressed = 10,
    Released = 20,
    Canceled = 30,
};
void Describe(Lib::Engine::EnumBuilder<AbilityActionEventEnum>& values);

}
