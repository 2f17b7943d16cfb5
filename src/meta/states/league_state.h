#pragma once

#include "config/meta/league_config.h"
#include "engine/base/ordered_map.h"
#include "meta/profile/player_character.h"

#include <set>

namespace App::Client::Meta::States
{

// Where the player stands on each ladder.
struct LeagueState
{
    using LeagueConfig = Mechanic::Meta::Configs::LeagueConfig;

    struct State
    {
        std::int32_t MaxPoints = 0; // the most that he ever had
        std::int32_t CurrentPoints = 0;
        std::set<std::string, std::less<>> RewardReceived;                       // ids of stages
        const Mechanic::Meta::Configs::PlayerClassConfig* PlayerClass = nullptr; // none on the overall ladder

        LeagueConfig::LadderPosition LadderPosition() const;
        // also the first stage, which gives nothing
        bool IsDone(const LeagueConfig::Stage& stage) const;
    };

    // by the ids of classes; the empty one is the overall ladder
    Lib::Engine::Map<std::string, State> PlayerClassToState;

    bool IsRefresh = false; // made of a full answer, and unchanged since

    LeagueState() { PlayerClassToState.Add("", {}); }

    const State& Global() const { return PlayerClassToState.At(""); }
    LeagueConfig::StateData GlobalState() const;
};

// The ladder that was asked for last.
struct LeaderboardState
{
    struct LeaderboardCharacter : Mechanic::Profile::Model::PlayerCharacter
    {
        std::int32_t Place = 0;
    };

    std::vector<LeaderboardCharacter> Characters; // the best first
    LeaderboardCharacter Player;
};

}
