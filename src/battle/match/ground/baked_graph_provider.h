#pragma once

#include "battle/match/ground/baked_graph.h"
#include "engine/base/numbers.h"

#include <optional>
#include <string>
#include <string_view>

namespace Lib::Engine::Pathfinding
{

// The graph of the level that is loaded, for everybody who asks where fighters can stand and walk.
//
// It comes from the first of these that fits the level's colliders:
//
// 1. the unpacked tables in the temporary cache, which all processes of a machine share
// 2. the three files in the persistent folder
// 3. those that were shipped, which are then copied there
// 4. a bake, which takes seconds
class BakedGraphProvider
{
public:
    // With useOutdated it takes whatever files there are, and without any it has no graph.
    explicit BakedGraphProvider(std::string_view sceneName, bool useOutdated = false,
                                Vector2Int size = JPSConstants::GRID_MAP_SIZE);
    explicit BakedGraphProvider(BakedGraph graph) : _graph(std::move(graph)) {}

    // Prepares the files, so that no battle waits for them. An InvalidOperationError unless the scene is loaded.
    static void Cache(const std::string& sceneName);
    static bool IsCached(const std::string& sceneName);

    bool HasGraph() const { return _graph.has_value(); }
    // both tables, for as long as the provider lives
    const BakedGraph& Graph() const { return _graph.value(); }

    Vector2Int GetSize() const { return Graph().Size(); }
    // false outside the grid
    bool IsTraversable(int x, int y) const { return Graph().IsTraversable(x, y); }
    bool IsTraversable(Vector2 point) const
    {
        GraphCell cell = GetGridCellByCoords(point);
        return IsTraversable(cell.X(), cell.Y());
    }

    // may lie outside the grid
    static GraphCell GetGridCellByCoords(Vector2 point)
    {
        return {{TruncTo<std::int32_t>(point.x / JPSConstants::CELL_SIZE),
                 TruncTo<std::int32_t>(point.y / JPSConstants::CELL_SIZE)}};
    }

    // For developers: a picture of each direction's jumps, in the temporary cache. Red leads to a turn, green to a
    // wall; walls are blue.
    void EncodePNGs() const;

private:
    std::optional<BakedGraph> _graph;
};

}
