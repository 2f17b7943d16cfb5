#pragma once

#include "telemetry/client/micro_league_state.h"

namespace App::Client::Meta::States
{

// His place has one that he hasn't taken. Before the end that may still change.
bool HasReward(const MicroLeagueState& state);

// When the result of a micro-league was last shown on this device.
struct MicroLeagueResultLastTimeShownHolder
{
    static constexpr std::string_view DATE_TIME_FORMAT = "yyyy-MM-ddTHH:mm:ss";

    static Lib::Engine::DateTime TimeUtc();
    static void SetToNow();

    // to long ago
    static void Reset();
};

}
