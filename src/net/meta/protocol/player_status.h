#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

namespace Mechanic::Friends::Model
{

// What others see of a player.
enum class PlayerStatus : std::int32_t
{
    Offline = 0,
    Ready = 5,
    Online = 10,
    InGroup = 20,
    InQueue = 25,
    InBattle = 30,
};
void Describe(Lib::Engine::EnumBuilder<PlayerStatus>& values);

// Of a squad, and of each of its members.
enum class SquadStatus : std::int32_t
{
    Ready = 0,
    NotReady = 10,
    InQueue = 20,
};
void Describe(Lib::Engine::EnumBuilder<SquadStatus>& values);

}
