#include "bots/path_finding/path_finding_job.h"

#include "engine/base/random.h"
#include "tests/support/plain_search.h"
#include "tests/support/small_graph.h"

#include <gtest/gtest.h>

namespace Lib::Engine::Pathfinding
{

using Tests::PlainSearch;
using Tests::SmallGraph;
using Route = std::vector<Vector2>;

static Route Find(PathFindingJob& job, Vector2 start, Vector2 finish)
{
    auto route = job.FindPath(start, finish);
    return {route.begin(), route.end()};
}

static Vector2Int CellOf(Vector2 point) { return BakedGraphProvider::GetGridCellByCoords(point).Value; }

static bool CanBeWalked(const Route& route, const PlainSearch& plain)
{
    for (std::size_t i = 1; i < route.size(); i++)
        for (Vector2Int at = CellOf(route[i - 1]), to = CellOf(route[i]); at != to; at += glm::sign(to - at))
            if (!plain.CanStep(at, glm::sign(to - at)))
                return false;
    return true;
}

// a route with the bypass leaves out corners, so it is measured as it would be walked
static float CostOf(const Route& route)
{
    float cost = 0;
    for (std::size_t i = 1; i < route.size(); i++)
        cost += PlainSearch::OpenCost(CellOf(route[i - 1]), CellOf(route[i]));
    return cost;
}

// One job serves all searches on a grid, so what one left behind would spoil the next.
TEST(PathSearch, FindsWhatAPlainSearchFinds)
{
    RandomStream dice(1);
    for (int grid = 0; grid < 120; grid++)
    {
        const Vector2Int size(dice.Next(8, 48), dice.Next(8, 48));
        const int wallsIn100 = grid % 30;
        BakedGraphProvider ground(SmallGraph(size, [&](int, int) { return dice.Next(0, 100) >= wallsIn100; }));
        PlainSearch plain(ground.Graph());
        PathFindingJob job(ground, false, 20'000);
        auto freePoint = [&] {
            while (true)
                if (Vector2 point = Vector2(dice.Next(0, size.x), dice.Next(0, size.y)) / 2.0f + 0.2f;
                    ground.IsTraversable(point))
                    return point;
        };

        for (int search = 0; search < 40; search++)
        {
            SCOPED_TRACE(testing::Message() << "grid " << grid << ", search " << search);
            job.SetDiagonalBypass(search % 2 == 1);
            Vector2 start = freePoint(), finish = freePoint();
            Route route = Find(job, start, finish);
            ASSERT_GE(route.size(), 2u);
            ASSERT_EQ(CellOf(route.front()), CellOf(start));
            ASSERT_EQ(route.back(), finish);
            ASSERT_TRUE(CanBeWalked(route, plain));
            ASSERT_NEAR(CostOf(route), plain.Cost(CellOf(start), CellOf(finish)), 0.1);
        }
    }
}

// 10 by 5 units; a wall from x = 4 to 5.5 leaves the two lowest rows free
static BakedGraph WalledGraph()
{
    return SmallGraph({20, 10}, [](int x, int y) { return x < 8 || x > 11 || y < 2; });
}

TEST(PathSearch, RepairsItsEnds)
{
    const struct
    {
        const char* What;
        Vector2 Start, Finish;
        Route Expected;
    } cases[] = {
        {"one cell", {1.1f, 1.1f}, {1.4f, 1.2f}, {{1, 1}, {1.4f, 1.2f}}},
        {"finish in the wall", {1, 3}, {5, 3}, {{1, 3}, {3.5f, 3}}},
        {"start in the wall", {5, 3}, {8, 3}, {{6, 3}, {8, 3}, {8, 3}}},
        {"both in the wall", {4, 3}, {5, 3}, {{5, 3}}},
        {"both off the map", {-7, -1e30f}, {40, -3}, {{0, 0}, {9.5f, 0}, {40, -3}}},
        {"no number", {1, 1}, {NAN, 1}, {}},
    };
    BakedGraphProvider ground(WalledGraph());
    PathFindingJob job(ground);
    for (auto& c : cases)
        EXPECT_EQ(Find(job, c.Start, c.Finish), c.Expected) << c.What;
}

TEST(PathSearch, GivesUpCleanlyAtItsLimits)
{
    for (bool isDamaged : {false, true})
    {
        BakedGraph graph = WalledGraph();
        if (isDamaged)
            graph.SetJumpDistance(JPSConstants::South, 2, 8, 2000);
        BakedGraphProvider ground(std::move(graph));
        PathFindingJob job(ground, false, isDamaged ? 1000 : 4);

        EXPECT_EQ(Find(job, {1, 4}, {9, 4}), Route()) << isDamaged;
        EXPECT_EQ(Find(job, {3, 4}, {1, 4}), Route({{3, 4}, {1, 4}, {1, 4}})) << isDamaged;
    }
}

}
