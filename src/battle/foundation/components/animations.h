/*
 * Numbers the animations for casting, executing and concentrating on an ability, and the stances
 * for weapons. The three ability enums run in parallel: one ability has the same offset in each,
 * from a base of 100 for Casting, 200 for Ability and 300 for Concentration. Whirlwind, for
 * example, is 104, 204 and 304. Apart from None, which is 0 in all three, their ranges do not
 * overlap.
 */
#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

// What actors are shown doing. The numbers are those of their animation controllers.
namespace Mechanic::Battle::Impl::Shared::Animations
{

// how who wields it moves
enum class Weapons : std::uint16_t
{
    // These values are also the offsets of the weapon attacks in Ability and Casting: Bow is 1, so
    // BowAttack is 250 + 1 = 251 and 150 + 1 = 151. Empty, at 0, matches UnarmedAttack.
    Empty = 0,
    Bow = 1,
    GreatSword = 2,
    GreatAxe = 3,
    Dagger = 4,
    Spear = 5,
    SwordShield = 6,
    HammerShield = 7,
    Crossbows = 8,
    Scythe = 9,
    Staff = 10,
};
void Describe(Lib::Engine::EnumBuilder<Weapons>& values);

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
    // The same number as UnarmedAttack, so the two compare equal and cannot both be cases of one
    // switch.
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
void Describe(Lib::Engine::EnumBuilder<Ability>& values);

enum class Casting : std::uint16_t
{
    None = 0,
    Default = 100,
    Armageddon = 101,
    RegenerationPotion = 102,
    Antipathy = 103,
    Whirlwind = 104,
    SniperShot = 105,
    ColdBreath = 106,
    FireBall = 107,
    Boomerang = 108,
    PathOfFire = 109,
    Wrath = 110,
    StunStrike = 111,
    Harpoon = 112,
    FirstBlood = 113,
    ForceFieldNode = 114,
    Leech = 115,
    Bog = 116,
    Roll = 117,
    Camping = 118,
    BearTrap = 119,
    Attack2 = 150,
    UnarmedAttack = 150,
    BowAttack = 151,
    GreatSwordAttack = 152,
    GreatAxeAttack = 153,
    DaggerAttack = 154,
    SpearAttack = 155,
    SwordShieldAttack = 156,
    HammerShieldAttack = 157,
    CrossbowsAttack = 158,
    ScytheAttack = 159,
    StaffAttack = 160,
};
void Describe(Lib::Engine::EnumBuilder<Casting>& values);

enum class Concentration : std::uint16_t
{
    // Follows the offsets of Casting and Ability up to Attack2, but has no attacks by weapon.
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
