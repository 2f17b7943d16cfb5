#include "meta/states/league_state.h"

#include "config/classes/player_class_config.h"
#include "config/game_config/game_config.h"

namespace App::Client::Meta::States
{

using Mechanic::Meta::CurrentConfig;

LeagueState::LeagueConfig::LadderPosition LeagueState::State::LadderPosition() const
{
    return (PlayerClass ? PlayerClass->LeagueConfig : CurrentConfig().LeagueConfig)->GetPositionInLadder(MaxPoints);
}

LeagueState::LeagueConfig::StateData LeagueState::GlobalState() const
{
    return CurrentConfig().LeagueConfig->GetLeagueState(Global().CurrentPoints, Global().MaxPoints);
}

}
