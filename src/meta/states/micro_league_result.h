#pragma once

#include "telemetry/client/micro_league_state.h"

namespace App::Client::Meta::States
{

// His place has one that he hasn't taken. Before the end that may still change.
bool HasReward(const MicroLeagueState& state);

// The end of the micro-league whose result was shown last on this device.
struct MicroLeagueResultLastTimeShownHolder
{
    // has whole seconds
    static constexpr std::string_view DATE_TIME_FORMAT = "yyyy-MM-ddTHH:mm:ss";

    static bool Is(Lib::Engine::DateTime endTimeUtc);
    static void Set(Lib::Engine::DateTime endTimeUtc);
    static void Reset();
};

}
