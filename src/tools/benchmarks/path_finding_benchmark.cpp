/*
 * Times path searches on the stored graph of one map, for three sets of random pairs: across the
 * whole ground, within a small window, and within a window with both ends free. A set draws its
 * pairs once and searches them without and then with the diagonal bypass, so both timings are for
 * the same paths. After each timing the job still holds its last search, which DrawSearch turns
 * into a picture.
 */
#include "tools/benchmarks/path_finding_benchmark.h"

#include "engine/base/format.h"
#include "engine/base/random.h"
#include "engine/describe/type_builder.h"
#include "tools/benchmarks/cached_picture.h"

#include <algorithm>

using namespace Lib::Engine;
using namespace Lib::Engine::Pathfinding;

namespace App::Benchmarks
{

namespace
{

constexpr std::string_view MapName = "BattleMap";
constexpr float WindowCells = 60;
constexpr int MostDrawsOfAPair = 100'000;

// in cells
Vector2 RandomWithin(Vector2 size) { return {Random::Float() * size.x, Random::Float() * size.y}; }

PathEnds RandomPathWithin(Vector2 corner, Vector2 size)
{
    // Corner and size are in cells, and the cell size turns them into the coordinates that a
    // search takes.
    return {(corner + RandomWithin(size)) * JPSConstants::CELL_SIZE,
            (corner + RandomWithin(size)) * JPSConstants::CELL_SIZE};
}

PathEnds RandomLongPath(const BakedGraphProvider& ground) { return RandomPathWithin({0, 0}, ground.GetSize()); }

PathEnds RandomShortPath(const BakedGraphProvider& ground)
{
    // The corner leaves room for the window: on ground 200 cells wide it lies at 140 at most, so
    // no point passes 200. The ground must measure at least 60 cells each way.
    return RandomPathWithin(RandomWithin(Vector2(ground.GetSize()) - WindowCells), Vector2(WindowCells));
}

// The brightness of a pixel that lies so far along its list.
std::uint8_t Shade(std::size_t part, std::size_t whole)
{
    // Begins at a quarter of full brightness, so the first pixels still show: 0 of 100 gives 64,
    // and 50 of 100 gives 166.
    return RoundTo<std::uint8_t>(255 * (float(part) / 1.25f / float(whole) + 0.25f));
}

// The size replaces the {0} in the name, and the picture is the beginning of a file name.
struct PathSet
{
    int Size;
    PathEnds (*Draw)(const BakedGraphProvider& ground);
    std::string Name;
    std::string Picture;
};

}

// Draws both ends anew until both are free. The limit makes a map without free cells end in an
// error rather than an endless loop.
PathEnds RandomValidShortPath(const BakedGraphProvider& ground)
{
    for (int draw = 0; draw < MostDrawsOfAPair; ++draw)
        if (auto ends = RandomShortPath(ground); ground.IsTraversable(ends.Start) && ground.IsTraversable(ends.Finish))
            return ends;
    throw InvalidOperationError("The grid has no free cells for a path.");
}

// Paints in layers, each over the one before: ground, opened cells, path, and the two ends last so
// that nothing hides them.
std::vector<Color32> DrawSearch(const BakedGraphProvider& ground, const PathFindingJob& job, PathEnds ends)
{
    const auto size = ground.GetSize();
    std::vector<Color32> pixels(std::size_t(size.x) * size.y);
    auto paint = [&](Vector2Int cell, Color32 color) {
        // Cells off the ground are dropped. A column past the width would otherwise land in the
        // next row.
        if (cell.x >= 0 && cell.x < size.x && cell.y >= 0 && cell.y < size.y)
            pixels[std::size_t(cell.y) * size.x + cell.x] = color;
    };
    auto cellOf = [](Vector2 point) { return BakedGraphProvider::GetGridCellByCoords(point).Value; };

    for (int x = 0; x < size.x; ++x)
        for (int y = 0; y < size.y; ++y)
            paint({x, y}, ground.IsTraversable(x, y) ? Color32{0, 0, 255, 255} : Color32{0, 0, 0, 255});

    const auto opened = job.GetOpenList();
    // The open list numbers cells column by column, unlike the pixels: with a height of 100, the
    // number 250 is the cell at x 2 and y 50.
    for (std::size_t i = 0; i < opened.size(); ++i)
        paint({opened[i] / size.y, opened[i] % size.y}, {0, Shade(i, PathFindingJob::MAX_INSERTS), 0, 255});

    const auto path = job.GetPath();
    for (std::size_t i = 0; i < path.size(); ++i)
        paint(cellOf(path[i]), {Shade(path.size() - i, path.size()), 0, 0, 255});

    paint(cellOf(ends.Start), {255, 0, 255, 255});
    paint(cellOf(ends.Finish), {0, 255, 255, 255});
    return pixels;
}

void PathFindingBenchmark::Describe(TypeBuilder<PathFindingBenchmark>& type) { type.Define<BaseBenchmark>({}); }

void PathFindingBenchmark::RunAllBenchmarks()
{
    const BakedGraphProvider ground(MapName, /*useOutdated*/ true);
    if (!ground.HasGraph())
        throw InvalidOperationError(Format("The map {0} has no stored graph.", MapName));
    // One job does all searches, so its open list and path are those of the latest one.
    PathFindingJob job(ground);

    const PathSet sets[] = {
        {10, &RandomLongPath, "Find {0} Random Long Paths", "Path"},
        {1000, &RandomShortPath, "Find {0} Random Short Paths", "Short_Path"},
        {1000, &RandomValidShortPath, "Find {0} Random Valid Short Paths", "Short_Path_Valid"},
    };
    for (auto& set : sets)
    {
        // Pairs are drawn before the timing, which then covers the searches alone.
        std::vector<PathEnds> pairs(set.Size);
        std::ranges::generate(pairs, [&] { return set.Draw(ground); });
        auto searchAll = [&] {
            for (auto& ends : pairs)
                job.FindPath(ends.Start, ends.Finish);
        };

        for (bool bypass : {false, true})
        {
            job.SetDiagonalBypass(bypass);
            RunBenchmark(searchAll, Format(set.Name, set.Size) + (bypass ? " With Bypass" : ""));
            // The last pair is the one that searchAll ends with, so its ends belong to the path
            // that the job still holds.
            WriteCachedPicture(set.Picture + (bypass ? "_bypass" : "_no_bypass"), ground.GetSize().x,
                               ground.GetSize().y, DrawSearch(ground, job, pairs.back()));
        }
    }
}

}
