#pragma once

#include "engine/base/delegate.h"
#include "telemetry/client/micro_league_state.h"

namespace App::Client::Meta::States
{

// The micro-league as its panel on the main screen shows it. Without one it has only its click.
struct MicroLeaguePanelState
{
    bool IsValid = false;
    std::int32_t Place = 0;
    Lib::Engine::DateTime StartTimeUtc;
    Lib::Engine::DateTime EndTimeUtc;
    bool IsRewardPopupShown = false;
    bool HasReward = false;
    std::string Name;
    std::int32_t PointsFromMicroLeagueStart = 0;
    std::int32_t StartPoints = 0;
    Lib::Engine::Delegate<void()> Click;
    Mechanic::MicroLeague::MicroLeagueWithStage CurrentMicroLeagueWithStage;
    Mechanic::MicroLeague::MicroLeagueWithStage NextMicroLeagueWithStage;
    Mechanic::Battle::Impl::Shared::Configs::CrateConfig* Reward = nullptr;

    bool IsActive() const;
};

// His place has one that he hasn't taken. Before the end that may still change.
bool HasReward(const MicroLeagueState& state);

MicroLeaguePanelState ToModelState(const MicroLeagueState& state, std::string playerName,
                                   Lib::Engine::DateTime lastShownRewardEndTimeUtc, Lib::Engine::Delegate<void()> open);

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
