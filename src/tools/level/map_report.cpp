#include "tools/level/map_report.h"

#include "engine/base/format.h"
#include "engine/describe/type_builder.h"
#include "tools/level/routes.h"

#include <algorithm>
#include <cstdio>
#include <map>

namespace App::Level
{

using namespace Lib::Engine;

namespace
{

// of all points where a fighter can stand, the one farthest from these things
std::string EmptiestSpot(const Layout& layout, const Routes& routes, std::span<const Outline> things)
{
    constexpr float step = 2;
    if (things.empty())
        return "none";
    float farthest = 0;
    Vector2 spot{0, 0};
    for (float y = layout.Text.Lower().y; y < layout.Text.Upper().y; y += step)
        for (float x = layout.Text.Lower().x; x < layout.Text.Upper().x; x += step)
        {
            const auto point = Outline::Circle({x, y}, 0);
            auto isNearer = [&](auto& thing) { return thing.Gap(point) <= farthest; };
            if (!routes.Graph.IsTraversable(point.Centre()) || std::ranges::any_of(things, isNearer))
                continue;
            farthest = SmallestGap(point, things, WorldSize);
            spot = point.Centre();
        }
    return Format("{0:0} at {1}", farthest, PointText(spot));
}

std::string CountsByTable(const Layout& layout, bool bySystem)
{
    std::map<std::string, int> counts;
    for (auto& marker : layout.Markers)
        if (marker.BySystem == bySystem)
            ++counts[marker.Table];
    std::string text;
    for (auto& [table, count] : counts)
        text += Format("{0}{1} {2}", text.empty() ? "" : ", ", count, table);
    return text.empty() ? "none" : text;
}

}

MapReport MapReport::Of(const Layout& layout)
{
    constexpr float largestBody = 10;
    MapReport report;
    for (auto& marker : layout.Markers)
        if (marker.Kind != MarkerKind::Loot)
            report.Bodies.push_back({marker.Entry, marker.Table, marker.At, layout.RoomAt(marker.At, largestBody)});
    for (auto& start : layout.Starts)
        report.Starts.push_back({start.At, start.Ring});
    return report;
}

std::string Summary(const std::string& map, const Layout& layout, const Routes& routes)
{
    auto count = [&](PropRole role) {
        return std::ranges::count(layout.Pieces, role, [](auto& piece) { return piece.Kind->Role; });
    };

    char hash[9];
    std::snprintf(hash, sizeof hash, "%08x", unsigned(routes.Graph.Graph().hash));
    return Format("{0}: hash {1}, longest detour {2:F2}\n", map, hash, routes.LongestDetour) +
           Format("  {0} props: {1} trees, {2} bushes in {3} patches, {4} buildings, {5} bridges; {6} boxes of water\n",
                  layout.Pieces.size(), count(PropRole::Tree), count(PropRole::Bush), layout.BushPatches,
                  count(PropRole::Building), count(PropRole::Bridge), layout.Water.size()) +
           Format("  {0} start positions, {1} camps\n", layout.Starts.size(), layout.Camps.size()) +
           Format("  at the start: {0}\n  for the stages: {1}\n", CountsByTable(layout, false),
                  CountsByTable(layout, true)) +
           Format("  farthest from a bush: {0}; from anything to find: {1}\n",
                  EmptiestSpot(layout, routes, layout.Bushes), EmptiestSpot(layout, routes, layout.Finds));
}

void MapReport::Body::Describe(TypeBuilder<Body>& type)
{
    type.Define({FIELD(Entry), FIELD(Table), FIELD(At), FIELD(Room)});
}

void MapReport::Start::Describe(TypeBuilder<Start>& type) { type.Define({FIELD(At), FIELD(Ring)}); }

void MapReport::Describe(TypeBuilder<MapReport>& type)
{
    type.Define({FIELD(Map), FIELD(Key), FIELD(Files), FIELD(Bodies), FIELD(Starts)});
}

}
