#pragma once

#include <cstdint>

namespace Lib::Engine
{
template <class E>
class EnumBuilder;
}

// What a stage of the tutorial asks of the battle's controls.
namespace Mechanic::Battle::Tutorial
{

// bits
enum class AllowedAimingModes : std::int32_t
{
    Tap = 1,
    ManualTargeting = 2,
    All = 3,
};
void Describe(Lib::Engine::EnumBuilder<AllowedAimingModes>& values);

// bits
enum class HudElementId : std::int32_t
{
    None = 0,
    Inventory = 2,
    Joystick = 4,
    AttackButton = 8,
    Consumables = 16,
    Skill1 = 32,
    Skill2 = 64,
    Skill3 = 128,
    Maneuver = 256,
    All = 511,
};
void Describe(Lib::Engine::EnumBuilder<HudElementId>& values);

// a hand that shows how to use a control
enum class TutorialAnimationType : std::int32_t
{
    None = 0,
    Joystick = 1,
    AttackTap = 2,
    AttackAim = 3,
    ConsumablesTap = 4,
    ManeuverAim = 5,
    Skill1Aim = 6,
};
void Describe(Lib::Engine::EnumBuilder<TutorialAnimationType>& values);

}
