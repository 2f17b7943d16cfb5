#pragma once

#include "engine/describe/forward.h"

#include <cstdint>
#include <string>

namespace App::Client::Meta::Views::Leaderboard
{

// One row of a table of players.
struct LeaderboardItemModel
{
    std::string Name;
    std::int32_t Points = 0;
    std::int32_t Place = 0; // the first is 1; negative: none
    bool IsHighlighted = false;

    static void Describe(Lib::Engine::TypeBuilder<LeaderboardItemModel>& type);
};

}
