#include "battle/foundation/replication/test_components.h"
#include "engine/ecs/query.h"
#include "engine/net/data_stream.h"
#include "tests/support/game_content_test.h"
#include "tools/benchmarks/custom_serialization_benchmark.h"
#include "tools/benchmarks/path_finding_benchmark.h"
#include "tools/benchmarks/serialization_benchmark.h"
#include "tools/benchmarks/vfx_benchmark.h"

#include <numeric>

using namespace App::Benchmarks;
using namespace Lib::Engine;
using namespace Mechanic::Battle::Impl::Shared::Component;

namespace
{

// The top row first: bars are #, the lines m, p and a.
std::vector<std::string> Plotted(const std::vector<float>& values, int height)
{
    BenchmarkPlot plot;
    plot.Height = height;
    const auto pixels = plot.Draw(values);

    std::vector<std::string> rows;
    for (std::size_t i = 0; i < pixels.size(); ++i)
    {
        if (i % values.size() == 0)
            rows.emplace(rows.begin());
        rows.front() += pixels[i] == plot.BarPixel   ? '#'
                        : pixels[i] == plot.MaxPixel ? 'm'
                        : pixels[i] == plot.P90Pixel ? 'p'
                        : pixels[i] == plot.AvgPixel ? 'a'
                                                     : '.';
    }
    return rows;
}

}

TEST(BenchmarkPlot, DrawsBarsUnderItsLines)
{
    struct
    {
        const char* What;
        std::vector<float> Values;
        std::vector<std::string> Rows;
    } cases[] = {
        {"few values have solid lines",
         {0, 0, 0, 0, 0, 1, 1, 4, 4, 8},
         {"mmmmmmmmmm", "mmmmmmmmmm", ".........#", "pppppppppp", "pppppppppp", ".......###", "aaaaaaaaaa",
          "aaaaaaaaaa"}},
        {"marks above the picture", {2, 2}, {"aa", "mm", "##", "##"}},
        {"marks below it", {0, 0, 0, 0, 1}, {"ppppp", "mmmmm", "....#", "aaaaa"}},
        {"a maximum of 0", {0, 0}, {"mm", "mm", "..", "aa"}},
        {"no values", {}, {}},
    };
    for (auto& c : cases)
        EXPECT_EQ(Plotted(c.Values, c.Rows.empty() ? 4 : int(c.Rows.size())), c.Rows) << c.What;

    EXPECT_EQ(Plotted(std::vector<float>(100, 1), 4)[1].substr(0, 10), "##mm##mm##") << "dashes";
}

TEST(BenchmarkPlot, TakesThePercentileFromBelow)
{
    for (auto [count, expected] : {std::pair{1, 1}, {9, 9}, {10, 9}, {11, 10}, {100, 90}})
    {
        std::vector<float> falling(count);
        std::iota(falling.rbegin(), falling.rend(), 1.f);
        EXPECT_EQ(BenchmarkPlot::GetPercentile(falling, 0.9f), expected) << count;
    }
}

TEST(VfxBenchmark, AddsCopiesUntilFramesAreTooSlow)
{
    struct
    {
        int Count;
        std::vector<float> History;
        std::optional<int> Next;
    } cases[] = {
        {200, {16, 50}, 1332},                   // by the slowest frame
        {200, std::vector<float>(500, 10), 800}, // by the sum
        {200, {16, 167}, {}},
        {200, std::vector<float>(101, 100), {}},
        {200, {0, 0}, 66'666},
        {66'666, {0, 0}, 100'000},
        {100'000, {0, 0}, {}},
    };
    VfxBenchmark benchmark;
    benchmark.VfxTime = 1;
    for (auto& c : cases)
        EXPECT_EQ(benchmark.NextCount(c.Count, c.History), c.Next) << c.Count << " copies, " << c.History.back();
}

using BenchmarkCases = GameContentTest;

TEST_F(BenchmarkCases, ReadBackTheEntitiesTheyWrote)
{
    EntityTransfer transfer;
    std::vector<ECS::Entity> entities;
    std::vector<Vector3> written;
    // more than a block, and more than the serializer's stream holds
    for (int i = 0; i < 1000; ++i)
    {
        entities.push_back(
            transfer.Source().CreateEntity(ECS::Archetype::Of<TestComponent1, TestComponent2, TestComponent3>()));
        transfer.Source().Get<TestComponent3>(entities.back()).Value = written.emplace_back(i, -i, 0.5f);
    }

    std::vector<std::uint8_t> stream;
    for (int round = 0; round < 2; ++round)
    {
        transfer.Serialize(entities, stream);
        transfer.Deserialize(stream);
    }

    std::vector<Vector3> read;
    ECS::Query arrived = transfer.Destination().MakeQuery().All<TestComponent3>();
    arrived.ForEach([&](ECS::Entity, TestComponent3& component) { read.push_back(component.Value); });
    EXPECT_EQ(read, written);
}

TEST_F(BenchmarkCases, ReadBackTheVectorsTheyWrote)
{
    const std::vector<Vector3> vectors{{1, 2, 3}, {-4, 0.5f, 6}};
    auto holder = std::make_unique<SerializationBenchmark::VectorHolder>();
    holder->SetVector(vectors[1]);
    std::vector<std::unique_ptr<SerializationBenchmark::IVectorHolder>> holders;
    holders.push_back(std::move(holder));

    SerializationBenchmark benchmark;
    benchmark.SerializeVectors({{9, 9, 9}});
    benchmark.SerializeVectors(vectors);
    benchmark.SerializeHolders(holders);
    EXPECT_EQ(benchmark.DeserializeVectors(), vectors);
    EXPECT_EQ(benchmark.DeserializeHolders().at(0)->Vector(), vectors[1]);

    const Streams::DataStreamReader bare(benchmark.ManualSerializeVectors(vectors));
    Streams::DataStreamReader::Context secondY{16};
    EXPECT_EQ(bare.Length(), 24);
    EXPECT_EQ(bare.ReadFloat(secondY), 0.5f);
}

TEST(PathFindingBenchmark, BearsAGridOfWallsAndEndsOutsideIt)
{
    const Pathfinding::BakedGraphProvider walls(Pathfinding::BakedGraph({64, 64}));
    EXPECT_THROW(RandomValidShortPath(walls), InvalidOperationError);

    // the cell beyond a row's end is not the first of the next
    const Pathfinding::PathFindingJob job(walls, false, 100);
    EXPECT_EQ(DrawSearch(walls, job, {{32, 0}, {-1, 1}}), std::vector<Color32>(64 * 64, {0, 0, 0, 255}));
}
