/*
 * Answers where the player stands on a ladder and which of its stages are behind him, using the
 * config of his class or the overall one.
 */
#include "meta/states/league_state.h"

#include "config/classes/player_class_config.h"
#include "config/game_config/game_config.h"

namespace App::Client::Meta::States
{

using Mechanic::Meta::CurrentConfig;

LeagueState::LeagueConfig::LadderPosition LeagueState::State::LadderPosition() const
{
    // Goes by the most points he ever had, so losing points doesn't lower his position.
    return (PlayerClass ? PlayerClass->LeagueConfig : CurrentConfig().LeagueConfig)->GetPositionInLadder(MaxPoints);
}

bool LeagueState::State::IsDone(const LeagueConfig::Stage& stage) const
{
    return RewardReceived.contains(stage.MetaUid) || stage.PointsRequired < 1;
}

LeagueState::LeagueConfig::StateData LeagueState::GlobalState() const
{
    // The overall entry is there from the constructor on, so this works before the server has
    // answered.
    return CurrentConfig().LeagueConfig->GetLeagueState(Global().CurrentPoints, Global().MaxPoints);
}

}
