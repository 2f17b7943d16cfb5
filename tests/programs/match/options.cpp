#include "tests/programs/match/options.h"

#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/base/text.h"

#include <cctype>
#include <charconv>
#include <cmath>
#include <limits>

namespace Mechanic::Battle::Staged
{

using Impl::Shared::System::DebugDisplaySetting;
using Lib::Engine::Format;

// as many as a match has places
static constexpr int MostHumans = 30;
static constexpr int MostJobs = 64;

[[noreturn]] static void Refuse(std::string_view option, std::string_view needed)
{
    throw Lib::Engine::Error(Format("{0} {1}.", option, needed));
}

template <class T>
static T NumberOf(std::string_view option, std::string_view text, T least, T most)
{
    T number{};
    auto [end, error] = std::from_chars(text.begin(), text.end(), number);
    if (error != std::errc() || end != text.end() || !(least <= number && number <= most))
        Refuse(option, Format("needs a number from {0} to {1}", least, most));
    return number;
}

static Vector2 PlaceOf(std::string_view option, std::string_view text)
{
    auto comma = text.find(',');
    if (comma == text.npos)
        Refuse(option, "needs X,Y");
    return {NumberOf(option, text.substr(0, comma), 0.0f, 1200.0f),
            NumberOf(option, text.substr(comma + 1), 0.0f, 1200.0f)};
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
        Refuse("--show", "needs one of " + names);
}

MatchOptions MatchOptions::Read(std::span<char* const> arguments)
{
    constexpr int Any = std::numeric_limits<int>::max() / 2;

    MatchOptions options;
    for (std::size_t i = 0; i < arguments.size(); ++i)
    {
        std::string_view option = arguments[i];
        auto value = [&] {
            if (++i == arguments.size())
                Refuse(option, "needs a value");
            return std::string(arguments[i]);
        };

        if (option == "--seed")
            options.Seed = NumberOf(option, value(), 0, Any);
        else if (option == "--matches")
            options.Matches = NumberOf(option, value(), 1, Any);
        else if (option == "--map")
            options.Map = value();
        else if (option == "--mode")
            options.Settings.Mode = value();
        else if (option == "--squad")
            options.Settings.SquadCapacity = NumberOf(option, value(), 1, MostHumans / 2);
        else if (option == "--humans")
            options.Settings.Humans = NumberOf(option, value(), 0, MostHumans);
        else if (option == "--preset")
            options.Settings.Preset = value();
        else if (option == "--novice")
            options.Settings.AreHumansNovices = true;
        else if (option == "--mind")
            options.Mind = NumberOf(option, value(), 0, MostHumans - 1);
        else if (option == "--duels")
            options.PlaysDuels = true;
        else if (option == "--jobs")
            options.Jobs = NumberOf(option, value(), 1, MostJobs);
        else if (option == "--job")
            options.Job = NumberOf(option, value(), 0, MostJobs - 1);
        else if (option == "--events")
            options.PrintsEvents = true;
        else if (option == "--monsters")
            options.TriesMonsters = true;
        else if (option == "--tutorial")
            options.PlaysTutorial = true;
        else if (option == "--series")
            options.Series = NumberOf(option, value(), 1, Any);
        else if (option == "--picture")
            options.PictureFile = value();
        else if (option == "--at")
            options.At = NumberOf(option, value(), 0.0f, 3600.0f);
        else if (option == "--around")
            options.Around = PlaceOf(option, value());
        else if (option == "--show")
            Show(options.Shown ? *options.Shown : options.Shown.emplace(), value());
        else
            Refuse(option, "is no option");
    }
    options.Settings.RecordsMinds = options.Mind.has_value();
    return options;
}

}
