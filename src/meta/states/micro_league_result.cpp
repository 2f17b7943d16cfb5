/*
 * Tells whether a micro-league has a reward waiting, and remembers in the player's preferences
 * which one had its result shown last. A league is recognised by its end time, so Set and Is must
 * be given that and not the current time. One value is kept, and each Set replaces the one before.
 */
#include "meta/states/micro_league_result.h"

#include "config/game_config/game_config.h"
#include "config/meta/micro_league_config.h"
#include "engine_support/prefs/player_preference.h"
#include "meta/names.h"

namespace App::Client::Meta::States
{

using namespace Lib::Engine;

static const Prefs::PlayerPreference<std::string> LAST_SHOW_REWARD_END_TIME_UTC("MicroLeaguePanelModel#ShownEndTime",
                                                                                "2020-01-01T00:00:00");

bool HasReward(const MicroLeagueState& state)
{
    if (!state.Exists || state.IsRewardTaken)
        return false;
    // With a named league the reward comes in the state; otherwise it follows from the place.
    const bool isStaged = !state.CurrentMicroLeagueWithStage.League.empty();
    return isStaged ? state.Reward
                    : Mechanic::Meta::CurrentConfig().MicroLeagueConfig->GetRewardForPlace(state.GetPlace());
}

bool MicroLeagueResultLastTimeShownHolder::Is(DateTime endTimeUtc)
{
    // Comparing texts of the same format leaves out fractions of a second: an end at 12:00:00.7
    // matches a stored 12:00:00.
    return LAST_SHOW_REWARD_END_TIME_UTC.Value() == endTimeUtc.ToText(DATE_TIME_FORMAT);
}

void MicroLeagueResultLastTimeShownHolder::Set(DateTime endTimeUtc)
{
    LAST_SHOW_REWARD_END_TIME_UTC.SetValue(endTimeUtc.ToText(DATE_TIME_FORMAT));
}

void MicroLeagueResultLastTimeShownHolder::Reset() { LAST_SHOW_REWARD_END_TIME_UTC.ResetSetting(); }

}
