#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

// What actors are shown doing. The numbers are those of their animation controllers.
namespace Mechanic::Battle::Impl::Shared::Animations
{

enum class Ability : std::uint16_t
{
    None = 0,
    Default = 200,
    Armageddon = 201,
    RegenerationPotion = 202,
    Antipathy = 203,
    Whirlwind = 204,
    SniperShot = 205,
    ColdBreath = 206,
    FireBall = 207,
    Boomerang = 208,
    PathOfFire = 209,
    Wrath = 210,
    StunStrike = 211,
    Harpoon = 212,
    FirstBlood = 213,
    ForceFieldNode = 214,
    Leech = 215,
    Bog = 216,
    Roll = 217,
    Camping = 218,
    BearTrap = 219,
    Attack2 = 250,
    UnarmedAttack = 250,
    BowAttack = 251,
    GreatSwordAttack = 252,
    GreatAxeAttack = 253,
    DaggerAttack = 254,
    SpearAttack = 255,
    SwordShieldAttack = 256,
    HammerShieldAttack = 257,
    CrossbowsAttack = 258,
    ScytheAttack = 259,
    StaffAttack = 260,
};

enum class Concentration : std::uint16_t
{
    None = 0,
    Default = 300,
    Armageddon = 301,
    RegenerationPotion = 302,
    Antipathy = 303,
    Whirlwind = 304,
    SniperShot = 305,
    ColdBreath = 306,
    FireBall = 307,
    Boomerang = 308,
    PathOfFire = 309,
    Wrath = 310,
    StunStrike = 311,
    Harpoon = 312,
    FirstBlood = 313,
    ForceFieldNode = 314,
    Leech = 315,
    Bog = 316,
    Roll = 317,
    Camping = 318,
    BearTrap = 319,
    Attack2 = 350,
};
void Describe(Lib::Engine::EnumBuilder<Concentration>& values);

}
