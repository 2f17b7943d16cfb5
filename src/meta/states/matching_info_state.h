/*
 * Holds the state of the player's matchmaking as a single value, which starts as None.
 */
#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

namespace Mechanic::Matching::Model
{

enum class MatchingState : std::int32_t
{
    None = 0,
    ReadyToMatching = 1,
    WaitingForBattle = 2,
    InActiveBattle = 3,
    NoAvailableServers = 4,
    /* The numbers skip 5, so this one is written out: counting on from 4 would give 5. */
    JoinFailed = 6,
    LeaveFailed = 7,
    RequestedMatching = 8,
    FatalError = 100,
};
void Describe(Lib::Engine::EnumBuilder<MatchingState>& values);

}

namespace App::Client::Meta::States
{

struct MatchingInfoState
{
    Mechanic::Matching::Model::MatchingState State{};
};

}
