#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Lib::Basis
{

// Looks things up in the command line: "--mode clientOnly" is an option with its value, "-logToFile" a switch.
struct CommandLineParser
{
    static bool HasArgument(std::string_view key);

    // What follows the first argument that equals the key; none without one.
    static std::optional<std::string> GetArgumentValue(std::string_view key);

    // none also for a value that is no unsigned 32-bit number
    static std::optional<std::uint32_t> GetUIntArgumentValue(std::string_view key);
};

}
