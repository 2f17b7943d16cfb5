/*
 * Finds options by comparing whole arguments with the key, from first to last, and reads a value
 * from the argument behind the match.
 */
#include "core/basis/command_line_parser.h"

#include "engine/base/process.h"
#include "engine/base/text.h"

#include <algorithm>

namespace Lib::Basis
{

using namespace Engine;

bool CommandLineParser::HasArgument(std::string_view key)
{
    return std::ranges::find(Arguments(), key) != Arguments().end();
}

std::optional<std::string> CommandLineParser::GetArgumentValue(std::string_view key)
{
    auto& arguments = Arguments();
    auto option = std::ranges::find(arguments, key);
    // A key that ends the command line has no value. The next argument isn't examined, so it
    // counts as the value even when it is itself an option.
    if (option == arguments.end() || option + 1 == arguments.end())
        return {};
    return *(option + 1);
}

std::optional<std::uint32_t> CommandLineParser::GetUIntArgumentValue(std::string_view key)
{
    auto value = GetArgumentValue(key);
    return value ? TryParseInt<std::uint32_t>(*value) : std::nullopt;
}

}
