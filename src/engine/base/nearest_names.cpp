#include "engine/base/nearest_names.h"

#include "engine/base/text.h"

#include <algorithm>
#include <numeric>

namespace Lib::Engine
{

// letters to add, drop or replace
static std::size_t EditsBetween(std::string_view a, std::string_view b)
{
    std::vector<std::size_t> row(b.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (char letter : a)
    {
        auto diagonal = row[0]++;
        for (std::size_t i = 1; i < row.size(); ++i)
            diagonal = std::exchange(row[i], std::min({row[i] + 1, row[i - 1] + 1, diagonal + (letter != b[i - 1])}));
    }
    return row.back();
}

std::vector<std::string> NearestNames(std::string_view wanted, std::span<const std::string> known, std::size_t count)
{
    const auto lowered = ToLower(wanted);
    std::vector<std::tuple<std::size_t, std::size_t, std::string>> ranked;
    for (auto& name : known)
    {
        const auto other = ToLower(name);
        const auto edits = EditsBetween(lowered, other);
        ranked.emplace_back(other.contains(lowered) ? std::min<std::size_t>(edits, 1) : edits, edits, name);
    }
    std::ranges::sort(ranked);

    std::vector<std::string> nearest;
    for (std::size_t i = 0; i < std::min(count, ranked.size()); ++i)
        nearest.push_back(std::get<std::string>(ranked[i]));
    return nearest;
}

std::string NearestHint(std::string_view wanted, std::span<const std::string> known)
{
    const auto nearest = NearestNames(wanted, known, 1);
    if (nearest.empty() || EditsBetween(ToLower(wanted), ToLower(nearest.front())) > (wanted.size() + 2) / 3)
        return {};
    return " (the nearest is \"" + nearest.front() + "\")";
}

std::string QuotedWithNearest(std::string_view wanted, std::span<const std::string> known)
{
    return '"' + std::string(wanted) + '"' + NearestHint(wanted, known);
}

}
