#pragma once

#include "battle/foundation/battle_types.h"
#include "server/world/debug_display_setting.h"
#include "tests/support/staged/match.h"

#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace Mechanic::Battle::Staged
{

struct MatchOptions
{
    static constexpr std::string_view Help =
        "match [--seed N] [--matches N] [--map NAME] [--mode NAME] [--squad N] [--humans N] [--events] [--monsters] "
        "[--preset NAME] [--novice] [--mind N] [--duels] [--jobs N] [--tutorial] [--series N] [--picture FILE] [--at "
        "SECONDS] [--around X,Y] [--show all|NAME]...";

    std::string Map = UsualMap;
    MatchSettings Settings;
    // of the first match; each further one takes the next
    int Seed = 1;
    int Matches = 1;
    // so many processes share the seeds
    int Jobs = 1;
    // In one of these: its number. It prints its tally for the first process.
    std::optional<int> Job;
    // one against one, instead of matches
    bool PlaysDuels = false;
    // the fighter whose thoughts are printed
    std::optional<int> Mind;
    bool PrintsEvents = false;
    bool TriesMonsters = false;
    bool PlaysTutorial = false;
    // so many matches of a whole battle server instead
    std::optional<int> Series;

    // of the last match
    std::optional<std::string> PictureFile;
    // the match ends there
    std::optional<float> At;
    std::optional<Vector2> Around;
    std::optional<Impl::Shared::System::DebugDisplaySetting> Shown;

    // A wrong one is an ArgumentError.
    static MatchOptions Read(std::span<const char* const> arguments);
};

}
