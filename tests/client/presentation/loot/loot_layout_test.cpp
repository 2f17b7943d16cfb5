#include "client/presentation/loot/loot_icon_layout.h"
#include "engine/base/random.h"

#include <gtest/gtest.h>

namespace Mechanic::Battle::Impl::Client::System
{

using Heap = std::vector<PlacedLootIcon>;

class LootLayout : public testing::Test
{
protected:
    static constexpr float IconSize = 88;

    static Shared::Configs::GeneralLootConfig Rules()
    {
        Shared::Configs::GeneralLootConfig rules;
        rules.LootIconPaddingSize = 8;
        rules.RepulseLootIconSpeed = 400;
        rules.AttractIconSpeed = 240;
        return rules;
    }

    static Heap Scattered(int count, float spread)
    {
        Heap heap(std::size_t(count), {.IsActive = true, .Size = Vector2(IconSize)});
        for (auto& icon : heap)
            icon.Origin =
                Vector2(Lib::Engine::Random::Float(-spread, spread), Lib::Engine::Random::Float(-spread, spread));
        return heap;
    }

    void Run(Heap& heap, double seconds, int framesPerSecond = 60) const
    {
        for (int frame = 0; frame < int(seconds * framesPerSecond); ++frame)
            Layout.CalculateNewIconShifts(heap, 1 / float(framesPerSecond));
    }

    static bool HasOverlap(const Heap& heap)
    {
        for (std::size_t i = 0; i < heap.size(); ++i)
            for (std::size_t j = 0; j < i; ++j)
            {
                const auto way = glm::abs(heap[i].Position() - heap[j].Position());
                if (way.x < IconSize && way.y < IconSize)
                    return true;
            }
        return false;
    }

    static float Farthest(const Heap& from, const Heap& to)
    {
        float farthest = 0;
        for (std::size_t i = 0; i < from.size(); ++i)
            farthest = std::max(farthest, glm::distance(from[i].Position(), to[i].Position()));
        return farthest;
    }

    const LootIconLayout Layout{Rules()};
};

TEST_F(LootLayout, AHeapPartsAndComesToRest)
{
    struct
    {
        int Count;
        float Spread;
        bool HasFighter;
    } cases[] = {{2, 0, false}, {8, 0, false}, {8, 40, false}, {12, 150, false}, {2, 0, true}, {8, 40, true}};
    for (auto& c : cases)
        for (int seed = 0; seed < 20; ++seed)
            for (int framesPerSecond : {30, 60})
            {
                SCOPED_TRACE(testing::Message() << c.Count << " within " << c.Spread << ", seed " << seed << ", "
                                                << framesPerSecond << " frames a second");
                Lib::Engine::Random::Reseed(std::uint64_t(seed));
                auto heap = Scattered(c.Count, c.Spread);
                heap[0].IsFighter = c.HasFighter;
                Run(heap, 0.5, framesPerSecond);
                EXPECT_FALSE(HasOverlap(heap));

                Run(heap, 3.5, framesPerSecond);
                const auto resting = heap;
                Run(heap, 1, framesPerSecond);
                EXPECT_LT(Farthest(resting, heap), 1);
                EXPECT_FALSE(HasOverlap(heap));
            }
}

TEST_F(LootLayout, TwoFightersInAHeapStayUncovered)
{
    for (float distance : {60, 120, 170, 240})
        for (int seed = 0; seed < 20; ++seed)
        {
            SCOPED_TRACE(testing::Message() << distance << " apart, seed " << seed);
            Lib::Engine::Random::Reseed(std::uint64_t(seed));
            auto heap = Scattered(6, 60);
            for (int side : {0, 1})
                heap[side].IsFighter = true, heap[side].Origin = {distance * (float(side) - 0.5f), 0};
            Run(heap, 4);
            const auto resting = heap;
            Run(heap, 1);
            EXPECT_LT(Farthest(resting, heap), 3); // the last of them still creep

            heap[1].IsActive = false, heap[1].Origin = {0, 1e6f}; // the two may overlap each other
            EXPECT_FALSE(HasOverlap(heap));
            heap[0].Origin = {distance / 2, 0};
            EXPECT_FALSE(HasOverlap(heap));
        }
}

TEST_F(LootLayout, AnIconDriftsBackWhenItsNeighbourIsGone)
{
    auto heap = Scattered(2, 0);
    Run(heap, 1);
    ASSERT_GT(glm::length(heap[0].Shift), IconSize / 3);

    heap[1].IsActive = false;
    const auto left = heap[1].Shift;
    Run(heap, 1);
    EXPECT_LT(glm::length(heap[0].Shift), 1);
    EXPECT_EQ(heap[1].Shift, left);
}

}
