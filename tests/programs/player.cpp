// Plays the game as a person would, by a file of commands: it taps, drags and types, writes pictures, and fails when a
// text is cut off, a button is out of reach or an error is logged.
//
//   player WALK [--out DIR] [--size 1920x1080] [--language Russian] [--mouse] [--window] [--seed N]
//
// It is started in the project's folder. docs/interface.md tells the language of walks.

#include "tests/programs/player/player.h"
#include "engine/base/error_message.h"

#include <fmt/format.h>

#include <cstdlib>

using namespace Walks;

static Setting ReadSetting(int count, char** arguments)
{
    const char* handedOn = std::getenv(Setting::Variable);
    auto setting = handedOn ? Setting::FromText(handedOn) : Setting::FromArguments({arguments + 1, arguments + count});
    unsetenv(Setting::Variable);
    return setting;
}

int main(int count, char** arguments)
{
    try
    {
        const auto setting = ReadSetting(count, arguments);
        return Player(setting, Walk::Read(setting.WalkFile)).Play();
    }
    catch (...)
    {
        fmt::print(stderr, "{}\n", Lib::Engine::MessageOf(std::current_exception()));
        return 1;
    }
}
