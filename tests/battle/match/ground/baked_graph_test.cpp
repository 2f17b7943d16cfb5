/*
 * Checks how the walkable grid and its jump tables are computed from colliders, packed, drawn and
 * kept on disk, and how a playable area is walled in. The longest test takes one map through the
 * places a graph can come from: the cache, the stored files, the shipped ones and, when none fits,
 * a new bake. Its steps build on each other's files, so their order matters.
 */
#include "battle/match/ground/baked_graph_provider.h"
#include "battle/match/ground/graph_files.h"
#include "battle/match/ground/playable_area.h"
#include "engine/assets/gzip.h"
#include "engine/base/files.h"
#include "engine/physics2d/collision_scene2d.h"
#include "engine/render/png_file.h"
#include "tests/support/level_test.h"
#include "tests/support/own_folders.h"
#include "tests/support/small_graph.h"

namespace Lib::Engine::Pathfinding
{

using Bytes = std::vector<std::uint8_t>;
using Graphs = LevelTest;

TEST_F(Graphs, KeepTheLargestRegionHalfAUnitFromColliders)
{
    // from x = 2 to 3, across the whole grid
    AddWall({2.5f, 0}, {1, 10});
    BakedGraph graph = GenerateGraph(0, {14, 2});

    std::string row;
    // The wall cuts the grid in two. The smaller part, on the side of x = 0, is blocked along with
    // the wall and its margin, 8 cells in all; the larger keeps its 6.
    for (int x = 0; x < 14; x++)
        row += graph.IsTraversable(x, 0) ? '.' : '#';
    EXPECT_EQ(row, "########......");
}

TEST(GraphFiles, HoldPlanesOfRaisedJumps)
{
    BakedGraph graph = Tests::SmallGraph({3, 1}, [](int x, int) { return x < 2; });
    graph.hash = 0x01020304;
    PackedGraph packed = CompressGraph(graph);

    EXPECT_EQ(packed.Hash, Bytes({4, 3, 2, 1}));
    EXPECT_EQ(Ungzip(packed.Grid), Bytes({1, 1, 0}));
    Bytes planes = Ungzip(packed.Jump);
    // Three cells of two bytes each in 8 planes; the first three planes, 18 bytes, are compared. A
    // -1 is kept as 2400 - 1 = 0x95F, low byte first: 0x5F, 9.
    ASSERT_EQ(planes.size(), 48u);
    planes.resize(18);
    // 2400 is 0x960: west 0, -1, 0; north nothing; east -1, 0, 0
    EXPECT_EQ(planes, Bytes({0x60, 9, 0x5F, 9, 0x60, 9, 0x60, 9, 0x60, 9, 0x60, 9, 0x5F, 9, 0x60, 9, 0x60, 9}));
}

TEST(GraphPictures, ShowJumpsAndWalls)
{
    OwnFolders own;
    BakedGraphProvider(Tests::SmallGraph({3, 1}, [](int x, int) { return x < 2; })).EncodePNGs();
    Bytes west = Files::ReadBytes(CurrentFolders().TemporaryCache / "GridMapJumps0.png");
    // Four bytes a pixel: the middle cell, whose jump to the west is -1, shows in green and the
    // wall in blue.
    EXPECT_EQ(ReadPng(std::string(west.begin(), west.end())).Pixels,
              Bytes({0, 0, 0, 255, 0, 4, 0, 255, 0, 0, 255, 255}));
}

// Each row goes on where the one before ended.
TEST_F(Graphs, AreBakedOnlyWhenNoFilesFit)
{
    constexpr Vector2Int size(30, 20);
    OwnFolders own;
    Folders folders = CurrentFolders();
    folders.Content = own.Root;
    SetFolders(folders);
    const GraphFiles stored(folders.PersistentData, "Isle"), shipped(own.Root / GraphFiles::SHIPPED_FOLDER, "Isle");
    AddWall({5, 5}, {2, 2});

    auto emptyCache = [&] {
        for (auto& file : Files::List(folders.TemporaryCache))
            Files::Delete(file);
    };
    auto replace = [&](const std::filesystem::path& file, Bytes bytes) {
        // Copies the path and the bytes, because the step runs long after the arguments are gone.
        return [=] {
            emptyCache();
            Files::WriteWhole(file, bytes);
        };
    };
    const struct
    {
        const char* What;
        std::function<void()> Before;
        bool IsBaked;
    } steps[] = {
        {"nothing there", [] {}, true},
        {"the stored files", emptyCache, false},
        {"another map in between",
         [&] {
             AddWall({0, 0}, {1, 1});
             BakedGraphProvider("Valley", false, size);
             OpenEmptyMap();
             AddWall({5, 5}, {2, 2});
             emptyCache();
         },
         false},
        {"the cache alone", [&] { Files::Delete(stored.JumpPath); }, false},
        {"a short cache and a missing file",
         [&] {
             for (auto& file : Files::List(folders.TemporaryCache))
                 Files::WriteWhole(file, "short");
         },
         true},
        {"a short hash", replace(stored.HashPath, {1, 2}), true},
        {"a short grid", replace(stored.GridPath, Gzip(Bytes(599, 1))), true},
        {"damaged jumps", replace(stored.JumpPath, {1, 2, 3}), true},
        {"a new collider", [] { AddWall({10, 5}, {1, 4}); }, true},
        {"damaged, but shipped",
         [&] {
             Files::CreateFolder(shipped.HashPath.parent_path());
             // The stored files are still whole here; the next call spoils their grid and empties
             // the cache, which leaves only the shipped ones to load.
             shipped.Save(*stored.TryLoad());
             replace(stored.GridPath, {})();
         },
         false},
        {"which were copied", replace(shipped.HashPath, {}), false},
        {"no cache folder", [&] { std::filesystem::remove_all(folders.TemporaryCache); }, false},
    };
    for (auto& step : steps)
    {
        SCOPED_TRACE(step.What);
        step.Before();
        auto queries = CollisionScene2D::Main().QueryCount();
        BakedGraphProvider provider("Isle", false, size);
        // Baking asks the collision scene and loading doesn't, so the count tells which was done.
        // It is compared before the next line, which bakes a graph itself.
        EXPECT_EQ(CollisionScene2D::Main().QueryCount() != queries, step.IsBaked);
        EXPECT_TRUE(std::ranges::equal(provider.Graph().Tables(), GenerateGraph(0, size).Tables()));
    }

    AddWall({1, 1}, {1, 1});
    // With true the files are taken although a new wall stands at {1, 1}; for a map without files
    // there is then no graph at all.
    EXPECT_TRUE(BakedGraphProvider("Isle", true, size).IsTraversable(Vector2(1, 1)));
    EXPECT_FALSE(BakedGraphProvider("Moon", true, size).HasGraph());
    EXPECT_THROW(BakedGraphProvider::Cache("Moon"), InvalidOperationError);
}

TEST_F(Graphs, NeverLeaveAHashBesideOtherTables)
{
    OwnFolders own;
    const GraphFiles files(own.Root, "Isle");
    files.Save({{1, 0, 0, 0}, {}, {}});
    // the next writing fails half way
    Files::Delete(files.JumpPath);
    Files::CreateFolder(files.JumpPath);
    EXPECT_THROW(files.Save({{2, 0, 0, 0}, {}, {}}), IoError);
    // The first save did leave a hash, so it must have been taken away, not just left unwritten: a
    // hash vouches for the tables beside it.
    EXPECT_FALSE(Files::Exists(files.HashPath));
}

TEST_F(Graphs, HaveFourWallsRoundThePlayableArea)
{
    SceneNode& node = NodeAt({610, 540});
    auto& area = *node.AddComponent<PlayableArea>();
    area.SetSize({80, 40});
    area.LayOut();
    DestroyNow(node.Child(1));
    // Laying out again must replace the destroyed wall without doubling the other three.
    area.LayOut();

    std::vector<Vector4> walls;
    for (auto& wall : node.Children())
    {
        Vector3 centre = wall->GetTransform().Position(), half = wall->GetTransform().Scale() / 2.0f;
        walls.emplace_back(centre.x - half.x, centre.z - half.z, centre.x + half.x, centre.z + half.z);
    }
    // With the centre {610, 540} and the size {80, 40} the open part is 570 to 650 by 520 to 560.
    // Two walls take the full width with the corners, and two fill the sides between them.
    EXPECT_EQ(walls, std::vector<Vector4>(
                         {{0, 0, 1200, 520}, {0, 560, 1200, 1200}, {0, 520, 570, 560}, {650, 520, 1200, 560}}));
}

}
