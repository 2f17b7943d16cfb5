/*
 * Fixed numbers by which a target or an item on a blackboard is chosen, each enum with a Describe
 * that lists its values.
 */
#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

// How goals and tasks name what stands on a blackboard.
namespace Mechanic::Battle::Impl::Server::Bots
{

enum class BotTargetType : std::int32_t
{
    NearestPriorityTarget = 0,
    NearestPlayer = 10,
    NearestMob = 20,
    NearestPreyingMob = 30,
    NearestMiniBoss = 40,
    NearestPreyingMiniBoss = 50,
    NearestBoss = 60,
    NearestAirDrop = 70,
    NearestBiggestThreat = 80,
    NearestBetterEquipment = 300,
    NearestBetterWeapon = 310,
    NearestHealConsumable = 320,
    NearestMovementConsumable = 330,
    NearestOtherConsumable = 340,
    NearestHumanPlayer = 400,
    Leader = 500,
    NearestPlayerToTeammate = 510,
    BossOrMiniBossLeaderAttacked = 520,
    // The largest number an int32 can hold. A zeroed value isn't Null but means
    // NearestPriorityTarget.
    Null = 2147483647,
};
void Describe(Lib::Engine::EnumBuilder<BotTargetType>& values);

// which of a bot's two targets is meant
enum class BotTargetingMode : std::int32_t
{
    Both = 0,
    Abilities = 10,
    Movement = 20,
};
void Describe(Lib::Engine::EnumBuilder<BotTargetingMode>& values);

// Shares names with BotTargetType but not numbers: NearestBetterWeapon is 0 here and 310 there, so
// one must be mapped to the other by name, never cast.
enum class BotItemType : std::int32_t
{
    NearestBetterWeapon = 0,
    NearestBetterEquipment = 10,
    NearestHealConsumable = 20,
    NearestMovementConsumable = 30,
    NearestOtherConsumable = 40,
};
void Describe(Lib::Engine::EnumBuilder<BotItemType>& values);

}
