#include "tests/programs/match/options.h"

#include "engine/base/switches.h"

#include <cctype>

namespace Mechanic::Battle::Staged
{

using Impl::Shared::System::DebugDisplaySetting;
using Lib::Engine::FormatError;
using Lib::Engine::ReadSwitches;
using Lib::Engine::Switch;

// as many as a match has places
static constexpr int MostHumans = 30;
static constexpr int MostJobs = 64;
static constexpr int Any = std::numeric_limits<int>::max() / 2;

static Vector2 PlaceOf(std::string_view text)
{
    const auto sides = Lib::Engine::Split(text, ',');
    if (sides.size() != 2)
        throw FormatError("X,Y");
    return {Switch::NumberOf(sides[0], 0.0f, 1200.0f), Switch::NumberOf(sides[1], 0.0f, 1200.0f)};
}

// "Enable Death Zone" is death-zone
static std::string NameOfSwitch(std::string_view key)
{
    std::string name(key.substr(key.find(' ') + 1));
    for (auto& letter : name)
        letter = letter == ' ' ? '-' : char(std::tolower(letter));
    return name;
}

static void Show(DebugDisplaySetting& setting, std::string_view name)
{
    std::string names = "all";
    bool isKnown = false;
    for (auto& [key, isOn] : DebugDisplaySetting::Switches())
    {
        names += ", " + NameOfSwitch(key);
        if (name == "all" || name == NameOfSwitch(key))
            isKnown = setting.*isOn = true;
    }
    if (!isKnown)
        throw FormatError("one of " + names);
}

MatchOptions MatchOptions::Read(std::span<const char* const> arguments)
{
    MatchOptions options;
    auto& settings = options.Settings;
    const auto show = [&](auto& name) { Show(options.Shown ? *options.Shown : options.Shown.emplace(), name); };
    ReadSwitches(arguments, {
                                {"--seed", options.Seed, 0, Any},
                                {"--matches", options.Matches, 1, Any},
                                {"--map", options.Map},
                                {"--mode", settings.Mode},
                                {"--squad", settings.SquadCapacity, 1, MostHumans / 2},
                                {"--humans", settings.Humans, 0, MostHumans},
                                {"--preset", settings.Preset},
                                {"--novice", settings.AreHumansNovices},
                                {"--mind", options.Mind, 0, MostHumans - 1},
                                {"--duels", options.PlaysDuels},
                                {"--jobs", options.Jobs, 1, MostJobs},
                                {"--job", options.Job, 0, MostJobs - 1},
                                {"--events", options.PrintsEvents},
                                {"--monsters", options.TriesMonsters},
                                {"--tutorial", options.PlaysTutorial},
                                {"--series", options.Series, 1, Any},
                                {"--picture", options.PictureFile},
                                {"--at", options.At, 0, 3600},
                                {"--around", [&](auto& text) { options.Around = PlaceOf(text); }},
                                {"--show", show},
                            });
    options.Settings.RecordsMinds = options.Mind.has_value();
    return options;
}

}
