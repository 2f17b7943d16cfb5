#pragma once

#include "tests/programs/match/tally.h"

// Whether bots play well enough: what is counted, and its limits.
namespace Mechanic::Battle::Staged::Yardsticks
{

// the names in a tally
inline constexpr auto Sound = "matches that end with one winning team";
inline constexpr auto OwnExit = "leave the astral world by their own choice";
inline constexpr auto BetterItem = "have a better item after 3 minutes";
inline constexpr auto ByFighters = "deaths by fighters";
inline constexpr auto ByZone = "deaths by the zone";
inline constexpr auto HalfDead = "minutes until half are dead";
inline constexpr auto Duration = "minutes until the end";
inline constexpr auto Stuck = "times stuck for 10 s";
inline constexpr auto Futile = "times attacking for 30 s without hurting";
inline constexpr auto Dithering = "spans of 10 s with dithering";
inline constexpr auto Retreat = "flee or heal under 25 % health";
inline constexpr auto Raised = "raised within 20 s where that is safe";
inline constexpr auto NearLeader = "followers within 20 units of the leader";
inline constexpr auto NoviceAndBeginner = "the novice beats Beginner";
inline constexpr auto NoviceAndVeteran = "the novice beats Veteran";
inline constexpr auto VeteranAndRegular = "Veteran beats Regular";
inline constexpr auto RegularAndBeginner = "Regular beats Beginner";

// followed by a class, or by a goal or an ability
inline constexpr auto WinsOf = "wins against an equal share: ";
inline constexpr auto PlaceOf = "mean place from the middle: ";
inline constexpr auto Uses = "uses ";

// Prints those that the tally has cases for, each with its limit and worst seed. Returns whether all are met; with
// `onlyStrict`, those that every single match must meet.
bool Print(const Tally& tally, bool onlyStrict);

}
