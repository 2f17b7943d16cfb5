#pragma once

#include <cstdint>

namespace Mechanic::Battle::Impl::Server::Component
{

// How often a fighter wanted to attack, and did.
struct AttackStatistics
{
    std::int32_t NumAttackAttempts;
    std::int32_t NumAttacks;
};

}
