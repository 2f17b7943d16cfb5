#include "tools/level/routes.h"

#include "battle/match/ground/graph_bake.h"
#include "bots/path_finding/path_finding_job.h"
#include "engine/base/format.h"

#include <algorithm>

namespace App::Level
{

using namespace Lib::Engine;
using namespace Lib::Engine::Pathfinding;

namespace
{

// The free cells from which one can walk to the first start position.
class Reach
{
public:
    // The graph still has all its regions: the bake may keep another one than the start's.
    Reach(const BakedGraph& graph, Vector2 from) : _graph(graph), _isReached(std::size_t(graph.CellCount()))
    {
        for (std::vector<Vector2Int> open{CellAt(from)}; !open.empty();)
        {
            const Vector2Int cell = open.back();
            open.pop_back();
            if (!graph.IsTraversable(cell.x, cell.y) || Has(cell))
                continue;
            _isReached[std::size_t(graph.IndexOf(cell.x, cell.y))] = true;
            for (int direction = 0; direction < JPSConstants::CARDINAL_DIRECTIONS; ++direction)
                open.push_back(cell + Vector2Int(JPSConstants::DX[direction], JPSConstants::DY[direction]));
        }
    }

    // the first point of the circle that can't be reached
    std::optional<Vector2> FindGap(Vector2 centre, float radius) const
    {
        if (!Has(CellAt(centre)))
            return centre;
        for (float y = -radius; y <= radius; y += JPSConstants::CELL_SIZE)
            for (float x = -radius; x <= radius; x += JPSConstants::CELL_SIZE)
                if (glm::length(Vector2(x, y)) <= radius && !Has(CellAt(centre + Vector2(x, y))))
                    return centre + Vector2(x, y);
        return {};
    }

    // the first point at which only the area's edge stops one
    std::optional<Vector2> FindWayOut(const MapText& map) const
    {
        constexpr float beside = JPSConstants::AGENT_RADIUS + JPSConstants::CELL_SIZE;
        for (int y = 0; y < _graph.Size().y; ++y)
            for (int x = 0; x < _graph.Size().x; ++x)
            {
                const Vector2 at = GraphCell{{x, y}}.GetCenterPosition();
                const Vector2 room = glm::min(at - map.Lower(), map.Upper() - at);
                if (Has({x, y}) && std::min(room.x, room.y) <= beside)
                    return at;
            }
        return {};
    }

private:
    static Vector2Int CellAt(Vector2 point) { return BakedGraphProvider::GetGridCellByCoords(point).Value; }

    bool Has(Vector2Int cell) const
    {
        return _graph.InBounds(cell.x, cell.y) && _isReached[std::size_t(_graph.IndexOf(cell.x, cell.y))];
    }

    const BakedGraph& _graph;
    std::vector<bool> _isReached;
};

void CheckReach(const Layout& layout, const BakedGraph& graph, MapFaults& faults)
{
    const Reach reach(graph, layout.Starts.front().At);
    auto check = [&](const std::string& entry, const std::string& what, Vector2 at, float radius) {
        auto gap = reach.FindGap(at, radius);
        if (gap)
            faults.Report(entry, *gap, "a route from the first start position to " + what, "none");
        return !gap;
    };

    // else all would be named
    if (!check(layout.Starts.front().Entry, "its own centre", layout.Starts.front().At, 0))
        return;
    for (auto& start : layout.Starts)
        check(start.Entry, "all of its circle", start.At, start.Radius);
    for (std::size_t i = 0; i < layout.Text.Places.size(); ++i)
        if (auto& place = layout.Text.Places[i]; place.Clearing > 0)
            check(EntryName("Places", i), place.Name, place.At, 0);
    for (auto& marker : layout.Markers)
        check(marker.Entry, marker.Table, marker.At, 0);
    for (auto& piece : layout.Pieces)
        for (auto& porch : piece.Porches())
            check(piece.Entry, "the door of " + piece.Kind->Name, porch.Centre(), 0);
    if (auto out = layout.Text.IsOpen ? std::nullopt : reach.FindWayOut(layout.Text))
        faults.Report("Size", *out, "rocks or water before the area's edge", "a way from the first start position");
}

void WalkWays(const Layout& layout, Routes& routes, MapFaults& faults)
{
    constexpr float mostDetour = 1.5f, allowance = 20;

    PathFindingJob job(routes.Graph);
    auto walk = [&](Vector2 from, Vector2 to) {
        auto way = job.FindPath(from, to);
        routes.Ways.emplace_back(way.begin(), way.end());
        return LengthOf(way);
    };
    for (auto from = layout.Starts.begin(); from != layout.Starts.end(); ++from)
        for (auto to = from + 1; to != layout.Starts.end(); ++to)
        {
            if (!routes.Graph.IsTraversable(from->At) || !routes.Graph.IsTraversable(to->At))
                continue;
            const float straight = glm::distance(from->At, to->At), length = walk(from->At, to->At);
            routes.LongestDetour = std::max(routes.LongestDetour, length / std::max(straight, 1.f));
            if (const float most = mostDetour * straight + allowance; length > most)
                faults.Report(to->Entry, to->At, Format("a way of at most {0:0} from {1}", most, from->Entry),
                              Format("{0:0}", length));
        }
    for (auto& place : layout.Text.Places)
        if (place.Clearing > 0 && routes.Graph.IsTraversable(place.At))
            walk(layout.Starts.front().At, place.At);
}

}

Routes BakeRoutes(const Layout& layout, Vector2Int graphSize, MapFaults& faults)
{
    auto& first = layout.Starts.front();
    BakedGraph graph(graphSize);
    graph.hash = ObstaclesHash();
    ComputeTraversabilityGrid(graph);
    CheckReach(layout, graph, faults);
    ComputeConnectedComponents(graph);
    ComputeJumpDistances(graph);

    Routes routes{BakedGraphProvider(std::move(graph))};
    if (routes.Graph.IsTraversable(first.At))
        WalkWays(layout, routes, faults);
    else if (!faults.Any())
        faults.Report(first.Entry, first.At, "a start in the largest region, since only that has routes",
                      "a larger one");
    return routes;
}

}
