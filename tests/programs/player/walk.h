#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace Walks
{

class Player;

// What a line does when its turn comes. What it throws fails the walk.
using Action = std::function<void(Player&)>;

struct Step
{
    std::string Place; // "tests/walks/kit.txt:12"
    std::string Line;
    Action Run;                               // none for an expected error
    std::optional<std::string> ExpectedError; // a pattern
    bool MustComeOnce = true;                 // of that error
};

// A file of commands, with those of the files that it includes in their places.
struct Walk
{
    std::vector<Step> Steps;

    // Other programs take part, so time is real.
    bool HasCompany = false;

    // A FormatError names file and line.
    static Walk Read(const std::filesystem::path& file);
};

[[noreturn]] void Fail(std::string reason);

}
