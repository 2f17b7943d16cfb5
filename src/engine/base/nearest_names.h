#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Lib::Engine
{

// For messages about a misspelt name: at most `count` of the known ones, those first that need the fewest letters
// changed. Case doesn't count, and a name that contains the wanted one is very near.
std::vector<std::string> NearestNames(std::string_view wanted, std::span<const std::string> known, std::size_t count);

// ` (the nearest is "lock")`, to stand behind a name in a fault; empty when none of the known ones resembles it.
std::string NearestHint(std::string_view wanted, std::span<const std::string> known);

// `"lok" (the nearest is "lock")`
std::string QuotedWithNearest(std::string_view wanted, std::span<const std::string> known);

}
