/*
 * Builds what the micro-league panel shows from the micro-league's state, the player's name and
 * the time when a result was last shown. That time is kept as text in the player's preferences:
 * TimeUtc reads it, SetToNow writes it, and the caller hands it to ToModelState, which doesn't
 * read it by itself. Whether the league is running is asked of the finished panel, against the
 * current time.
 */
#include "meta/states/micro_league_panel_state.h"

#include "config/game_config/game_config.h"
#include "config/meta/micro_league_config.h"
#include "engine_support/prefs/player_preference.h"
#include "meta/names.h"

namespace App::Client::Meta::States
{

using namespace Lib::Engine;

static const Prefs::PlayerPreference<std::string> LAST_SHOW_REWARD_END_TIME_UTC("MicroLeaguePanelModel#ShownEndTime",
                                                                                "2020-01-01T00:00:00");

bool MicroLeaguePanelState::IsActive() const
{
    // The time is read once, so both bounds are compared with the same moment; both belong to the
    // league.
    const auto now = DateTime::UtcNow();
    return IsValid && StartTimeUtc <= now && now <= EndTimeUtc;
}

bool HasReward(const MicroLeagueState& state)
{
    if (!state.Exists || state.IsRewardTaken)
        return false;
    // A named league brings its reward with the state. Without a name, the config is asked what
    // the place gives.
    const bool isStaged = !state.CurrentMicroLeagueWithStage.League.empty();
    return isStaged ? state.Reward
                    : Mechanic::Meta::CurrentConfig().MicroLeagueConfig->GetRewardForPlace(state.GetPlace());
}

MicroLeaguePanelState ToModelState(const MicroLeagueState& state, std::string playerName,
                                   DateTime lastShownRewardEndTimeUtc, Delegate<void()> open)
{
    MicroLeaguePanelState panel;
    panel.Click = std::move(open);
    // The click is set before this return, so a panel without a league can still be opened.
    if (!state.Exists)
        return panel;

    panel.IsValid = true;
    panel.Place = state.GetPlace();
    panel.StartTimeUtc = state.StartTimeUtc;
    panel.EndTimeUtc = state.EndTimeUtc;
    // the time of the popup has whole seconds
    panel.IsRewardPopupShown = state.EndTimeUtc < lastShownRewardEndTimeUtc + TimeSpan::FromSeconds(1);
    panel.HasReward = HasReward(state);
    panel.Name = std::move(playerName);
    // Only what was won during this league: from 120 at the start to 150 now makes 30.
    panel.PointsFromMicroLeagueStart = state.CurrentPoints - state.StartPoints;
    panel.StartPoints = state.StartPoints;
    panel.CurrentMicroLeagueWithStage = state.CurrentMicroLeagueWithStage;
    panel.NextMicroLeagueWithStage = state.NextMicroLeagueWithStage;
    panel.Reward = state.Reward;
    return panel;
}

DateTime MicroLeagueResultLastTimeShownHolder::TimeUtc()
{
    // a damaged text reads as never
    const auto stored = DateTimeOffset::TryParse(LAST_SHOW_REWARD_END_TIME_UTC.Value(), DATE_TIME_FORMAT);
    return stored.value_or(DateTimeOffset()).Utc();
}

void MicroLeagueResultLastTimeShownHolder::SetToNow()
{
    // The text drops fractions of a second, and ToModelState allows for that with its extra
    // second. A popup shown at 12:00:00.9 is stored as 12:00:00, and a league that ended at
    // 12:00:00.7 still counts as shown, being before 12:00:01.
    LAST_SHOW_REWARD_END_TIME_UTC.SetValue(DateTime::UtcNow().ToText(DATE_TIME_FORMAT));
}

void MicroLeagueResultLastTimeShownHolder::Reset() { LAST_SHOW_REWARD_END_TIME_UTC.ResetSetting(); }

}
