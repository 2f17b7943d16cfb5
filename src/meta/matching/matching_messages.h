#pragma once

#include <cstdint>
#include <string>

namespace Mechanic::Matching::Messages
{

// What screens ask for.

struct EnqueueUserToMatchMessage
{};

struct DequeueUserFromMatchingMessage
{};

// A battle waits for the player, or for his squad.
struct TransitionMessage
{
    std::string ServerIp;
    std::uint32_t ServerPort = 0;
    std::string BattleId;
    std::int32_t SquadCapacity = 0;
};

}
