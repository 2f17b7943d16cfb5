/*
 * Holds the figures of a tally against fixed limits and prints a row for each yardstick that has
 * cases. Print gets the yardsticks from ListFor, which adds two for each class found in the tally,
 * and has PrintRow judge them one by one. The verdict rests on the figure over all seeds; the
 * worst seed is shown beside it but decides nothing. Goals and abilities without a use are judged
 * apart, by PrintUnused.
 */
#include "tests/programs/match/yardsticks.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>

namespace Mechanic::Battle::Staged::Yardsticks
{

namespace
{

enum class Figure
{
    Percent,
    Mean,
    Median, // of the seeds
    Sum,
};

// Stands for a missing limit: that side of Excess becomes minus infinity, so the other side
// decides.
constexpr double Any = std::numeric_limits<double>::infinity();

struct Yardstick
{
    std::string Name;
    Figure Kind;
    double Least;
    double Most;
    bool IsStrict = false;

    double FigureOf(Tally::Count count) const
    {
        // A share of 0.8 becomes 80. Without cases the mean would be 0 / 0, so callers must rule
        // that out.
        return Kind == Figure::Sum ? count.Sum : count.Mean() * (Kind == Figure::Percent ? 100 : 1);
    }

    // above 0 beyond a limit
    double Excess(double figure) const { return std::max(Least - figure, figure - Most); }

    std::string Limit() const
    {
        if (Least == -Any)
            return fmt::format("at most {}", Most);
        return Most == Any ? fmt::format("at least {}", Least) : fmt::format("{} to {}", Least, Most);
    }
};

std::vector<Yardstick> ListFor(const Tally& tally)
{
    using enum Figure;
    std::vector<Yardstick> list = {
        {Sound, Percent, 100, Any, true},
        {OwnExit, Percent, 100, Any, true},
        {BetterItem, Percent, 80, Any},
        {ByFighters, Percent, 60, Any},
        {ByZone, Percent, -Any, 10},
        {HalfDead, Median, 2.5, 5},
        {Duration, Median, 5.5, 7.5},
        {Stuck, Sum, -Any, 0, true},
        {Futile, Sum, -Any, 0, true},
        {Dithering, Percent, -Any, 1},
        {Retreat, Percent, 60, Any},
        {Raised, Percent, 80, Any},
        {NearLeader, Percent, 80, Any},
        {NoviceAndBeginner, Percent, 75, Any},
        {NoviceAndVeteran, Percent, -Any, 25},
        {VeteranAndRegular, Percent, 65, Any},
        {RegularAndBeginner, Percent, 65, Any},
    };
    for (auto& playerClass : tally.NamesAfter(WinsOf))
    {
        list.push_back({WinsOf + playerClass, Mean, 0.6, 1.4});
        list.push_back({PlaceOf + playerClass, Mean, -2, 2});
    }
    return list;
}

bool PrintRow(const Yardstick& yardstick, const Tally& tally)
{
    std::vector<std::pair<double, int>> seeds;
    for (auto& [seed, count] : tally.Of(yardstick.Name))
        seeds.emplace_back(yardstick.FigureOf(count), seed);
    // Nothing counted is nothing missed. It also keeps the median from reading an empty list.
    if (seeds.empty())
        return true;

    std::ranges::sort(seeds);
    // With an even number of seeds this is the upper of the two in the middle: of 4, the third.
    double figure = yardstick.Kind == Figure::Median ? seeds[seeds.size() / 2].first
                                                     : yardstick.FigureOf(tally.TotalOf(yardstick.Name));
    // The seed furthest beyond a limit or, if none is, the one closest to it. For 2.5 to 5, a
    // figure of 2.6 has an excess of -0.1 and 4 has -1, so 2.6 is the worst.
    auto worst = std::ranges::max(seeds, {}, [&](auto& seed) { return yardstick.Excess(seed.first); });
    bool isMet = yardstick.Excess(figure) <= 0;
    fmt::print("{:<44} {:>7.2f} {} {:<13} worst: seed {} with {:.2f}{}\n", yardstick.Name, figure,
               yardstick.Kind == Figure::Percent ? '%' : ' ', yardstick.Limit(), worst.second, worst.first,
               isMet ? "" : "  SHORT");
    return isMet;
}

bool PrintUnused(const Tally& tally)
{
    auto names = tally.NamesAfter(Uses);
    std::string unused;
    // A name is found here only if it was added to the tally, so one without a use needs a case
    // with the figure 0.
    for (auto& name : names)
        if (tally.TotalOf(Uses + name).Sum == 0)
            unused += " " + name;
    if (!names.empty())
        fmt::print("goals never chosen, abilities never cast:{}\n", unused.empty() ? " none" : unused + "  SHORT");
    return unused.empty();
}

}

bool Print(const Tally& tally, bool onlyStrict)
{
    bool areMet = true;
    for (auto& yardstick : ListFor(tally))
        if (yardstick.IsStrict || !onlyStrict)
            areMet &= PrintRow(yardstick, tally);
    // PrintUnused stands first so that its line appears even when a row has failed.
    return (onlyStrict || PrintUnused(tally)) && areMet;
}

}
