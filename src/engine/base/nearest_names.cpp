/*
 * Ranks known names by how few edits separate them from the wanted one, and words a hint from the
 * best. Distances are measured on lowered copies, while the names returned keep their own
 * spelling.
 */
#include "engine/base/nearest_names.h"

#include "engine/base/text.h"

#include <algorithm>
#include <numeric>

namespace Lib::Engine
{

// letters to add, drop, replace or swap with their neighbour
static std::size_t EditsBetween(std::string_view a, std::string_view b)
{
    std::vector<std::size_t> row(b.size() + 1), above(row), twoAbove(row);
    std::iota(row.begin(), row.end(), 0);
    for (std::size_t i = 1; i <= a.size(); ++i)
    {
        // The three rows rotate without allocating. What row then holds is stale, but each cell is
        // overwritten before it is read.
        twoAbove.swap(above);
        above.swap(row);
        row[0] = i;
        for (std::size_t j = 1; j <= b.size(); ++j)
        {
            row[j] = std::min({above[j] + 1, row[j - 1] + 1, above[j - 1] + (a[i - 1] != b[j - 1])});
            // Swapped neighbours cost one edit: "lokc" is 1 away from "lock", not 2.
            if (i > 1 && j > 1 && a[i - 1] == b[j - 2] && a[i - 2] == b[j - 1])
                row[j] = std::min(row[j], twoAbove[j - 2] + 1);
        }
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
        // For "lock", "padlock" needs 3 edits but ranks as 1. The true count breaks ties, then the
        // name.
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
    // Allows 2 edits for 4 letters and none for a single one. The true count is compared, so
    // "padlock" is no hint for "lock".
    const auto mostEdits = wanted.size() > 1 ? (wanted.size() + 2) / 3 : 0;
    if (nearest.empty() || EditsBetween(ToLower(wanted), ToLower(nearest.front())) > mostEdits)
        return {};
    return " (the nearest is \"" + nearest.front() + "\")";
}

std::string QuotedWithNearest(std::string_view wanted, std::span<const std::string> known)
{
    return '"' + std::string(wanted) + '"' + NearestHint(wanted, known);
}

}
