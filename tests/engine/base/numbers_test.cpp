/*
 * Checks the conversion of floating-point numbers to integers at the edges of their ranges, and
 * the random numbers: that a seed repeats its sequence, and that values stay inside their limits.
 */
#include "engine/base/numbers.h"
#include "engine/base/random.h"

#include <array>
#include <cmath>
#include <gtest/gtest.h>
#include <limits>

namespace Lib::Engine
{

TEST(Numbers, FloatsBecomeIntegersInsideTheRange)
{
    constexpr double infinity = std::numeric_limits<double>::infinity();
    struct
    {
        // Halves go to the even neighbour: 2.5 gives 2 and 3.5 gives 4. Fits speaks of the rounded
        // value: 2147483647.5 rounds to 2147483648 and is too large, while -2147483648.5 rounds
        // back to the smallest int32_t. Values outside are clamped, and NaN gives 0.
        double Value;
        int32_t Truncated, Rounded;
        bool Fits;
    } cases[] = {
        {2.5, 2, 2, true},
        {3.5, 3, 4, true},
        {-2.5, -2, -2, true},
        {-0.9, 0, -1, true},
        {2147483647.4, 2147483647, 2147483647, true},
        {2147483647.5, 2147483647, 2147483647, false},
        {-2147483648.5, -2147483647 - 1, -2147483647 - 1, true},
        {1e300, 2147483647, 2147483647, false},
        {-infinity, -2147483647 - 1, -2147483647 - 1, false},
        {std::nan(""), 0, 0, false},
    };
    for (auto& c : cases)
    {
        EXPECT_EQ(TruncTo<int32_t>(c.Value), c.Truncated) << c.Value;
        EXPECT_EQ(RoundTo<int32_t>(c.Value), c.Rounded) << c.Value;
        if (c.Fits)
            EXPECT_EQ(RoundToChecked<int32_t>(c.Value), c.Rounded) << c.Value;
        else
            EXPECT_THROW(RoundToChecked<int32_t>(c.Value), OverflowError) << c.Value;
    }

    // a double cannot hold the largest 64-bit numbers
    EXPECT_EQ(TruncTo<int64_t>(0x1p63), std::numeric_limits<int64_t>::max());
    EXPECT_EQ(TruncTo<uint64_t>(0x1p64), std::numeric_limits<uint64_t>::max());
    // Above the signed range but exact in the unsigned one, so it must not be clamped.
    EXPECT_EQ(TruncTo<uint64_t>(0x1p63), uint64_t(1) << 63);
    EXPECT_THROW(RoundToChecked<int64_t>(0x1p63), OverflowError);
    EXPECT_EQ(TruncTo<uint8_t>(-0.5), 0);
    EXPECT_THROW(RoundToChecked<uint32_t>(-1), OverflowError);
}

TEST(Random, OneSeedGivesOneSequence)
{
    // stored seeds stand for names and places: these numbers may never change
    RandomStream stream(42);
    // Each draw moves the stream on, so these calls must keep their order.
    EXPECT_EQ(stream.Next(), 1592498450);
    EXPECT_EQ(stream.Next(10, 20), 11);
    EXPECT_EQ(stream.NextDouble(), 0.27860113025513866);
}

TEST(Random, StaysInsideItsLimits)
{
    // A fixed seed makes the counts below the same in each run.
    Random::Reseed(1);
    std::array<int, 3> counts{};
    for (int i = 0; i < 3000; i++)
    {
        // The upper limit is exclusive: -1, 0 and 1 map to the indexes 0 to 2, each expected about
        // 1000 times. at() throws if a value strays outside.
        counts.at(static_cast<size_t>(Random::Int(-1, 2) + 1))++;

        float value = Random::Float(-1e30f, 5);
        EXPECT_TRUE(value >= -1e30f && value <= 5) << value;

        Vector2 point = Random::InsideUnitCircle();
        // Leaves a little room for float rounding at the rim.
        EXPECT_LE(point.x * point.x + point.y * point.y, 1.00001f);
    }
    for (int count : counts)
        EXPECT_NEAR(count, 1000, 150);

    int32_t lowest = std::numeric_limits<int32_t>::min();
    // An empty range gives its lower limit, but a reversed one throws. The full range in the next
    // line is wider than an int32_t can count.
    EXPECT_EQ(Random::Int(lowest, lowest), lowest);
    EXPECT_LT(Random::Int(lowest, std::numeric_limits<int32_t>::max()), std::numeric_limits<int32_t>::max());
    EXPECT_THROW(RandomStream(1).Next(2, 1), OutOfRangeError);
}

}
