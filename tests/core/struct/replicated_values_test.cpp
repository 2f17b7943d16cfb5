#include "core/basis/bit_mask.h"
#include "core/struct/fixed_bool_array.h"
#include "core/struct/fixed_ushort_set4.h"
#include "tests/support/recorded_log.h"

#include <gtest/gtest.h>

using namespace Lib::Basis;
using namespace Lib::Struct;
using namespace Lib::Engine;
using namespace Lib::Engine::Streams;

using Bytes = std::vector<std::uint8_t>;

TEST(BitMask, TakesTheWidthOfItsDeclaredSize)
{
    const BitMask mask{0, 7, 8, 15, 16, 31, 32, 63, 64, 127};
    struct
    {
        int Size;
        Bytes Written;
        BitMask Read;
    } cases[] = {
        {-1, {0x81}, {0, 7}},
        {8, {0x81}, {0, 7}},
        {9, {0x81, 0x81}, {0, 7, 8, 15}},
        {16, {0x81, 0x81}, {0, 7, 8, 15}},
        {17, {0x81, 0x81, 0x01, 0x80}, {0, 7, 8, 15, 16, 31}},
        {32, {0x81, 0x81, 0x01, 0x80}, {0, 7, 8, 15, 16, 31}},
        // of a word with 64 bits the upper half comes first
        {33, {1, 0, 0, 0x80, 0x81, 0x81, 1, 0x80}, {0, 7, 8, 15, 16, 31, 32, 63}},
        {64, {1, 0, 0, 0x80, 0x81, 0x81, 1, 0x80}, {0, 7, 8, 15, 16, 31, 32, 63}},
        {65, {1, 0, 0, 0x80, 0x81, 0x81, 1, 0x80, 0, 0, 0, 0x80, 1, 0, 0, 0}, mask},
        {128, {1, 0, 0, 0x80, 0x81, 0x81, 1, 0x80, 0, 0, 0, 0x80, 1, 0, 0, 0}, mask},
    };
    for (auto& c : cases)
    {
        NativeBitOutputStream output(16);
        mask.WriteDataToStream(output, c.Size);
        auto written = output.ToArrayAndFlush();
        EXPECT_EQ(written, c.Written) << c.Size;

        NativeBitInputStream input(written);
        BitMask read;
        read.ReadDataFromStream(input, c.Size);
        EXPECT_EQ(read, c.Read) << c.Size;
        EXPECT_EQ(read.BitSize(), c.Size);
    }
}

TEST(BitMask, RefusesWhatIsTooLargeAndCutOff)
{
    BitMask mask{3};
    NativeBitOutputStream output(32);
    EXPECT_THROW(mask.WriteDataToStream(output, 129), OutOfRangeError);
    EXPECT_EQ(output.Length(), 0u);

    const Bytes bytes(15);
    for (int size : {129, 128})
    {
        NativeBitInputStream input(bytes);
        EXPECT_THROW(mask.ReadDataFromStream(input, size), OutOfRangeError) << size;
        EXPECT_EQ(mask, BitMask{3});
        EXPECT_EQ(mask.BitSize(), 4);
    }
}

TEST(BitMask, SizeFollowsTheHighestPositionUpButOneStepDown)
{
    BitMask mask;
    struct
    {
        int Position;
        bool Value;
        int Size;
    } steps[] = {{5, true, 6}, {2, true, 6}, {5, false, 5}, {3, false, 5}, {4, false, 4}, {64, true, 65}};
    for (auto& step : steps)
    {
        mask.Set(step.Position, step.Value);
        EXPECT_EQ(mask.BitSize(), step.Size) << step.Position;
        EXPECT_EQ(mask[step.Position], step.Value);
    }
    EXPECT_EQ(mask.ToString(), std::string(61, '0') + "100" + std::string(63, '0') + "1");
    EXPECT_EQ(mask, (BitMask{64, 2}));
    EXPECT_EQ((mask & BitMask{2, 3}).BitSize(), 0);
    EXPECT_TRUE(mask.Has({64}));
    EXPECT_FALSE(mask.Has({64, 65}));
    EXPECT_THROW(mask[128], Error);
    EXPECT_THROW(mask.Set(-1, true), Error);
}

TEST(FixedUshortSet4, KeepsItsIdsInDescendingOrder)
{
    struct
    {
        std::vector<std::uint16_t> Added;
        FixedUshortSet4 Expected;
        std::size_t Errors = 0;
    } cases[] = {
        {{5, 3, 4}, {5, 4, 3, 0}},          {{5, 3, 4, 7}, {7, 5, 4, 3}},
        {{5, 0, 5}, {5, 0, 0, 0}},          {{7, 5, 4, 3, 1}, {7, 5, 4, 3}}, // a full set takes no smaller one
        {{7, 5, 4, 3, 6}, {7, 5, 4, 3}, 1},                                  // nor any other
    };
    for (auto& c : cases)
    {
        FixedUshortSet4 set{};
        RecordedLog log;
        for (auto id : c.Added)
            set.Add(id);
        EXPECT_EQ(set, c.Expected) << c.Added.back();
        EXPECT_EQ(log.Lines().size(), c.Errors) << c.Added.back();
    }
    EXPECT_THROW(FixedUshortSet4{}[4], IndexError);
    EXPECT_THROW(FixedUshortSet4{}[-1], IndexError);
}

TEST(FixedUshortSet4, IntersectsWhereAnIdIsSharedOrBothAreEmpty)
{
    struct
    {
        FixedUshortSet4 A, B;
        bool Expected;
    } cases[] = {
        {{}, {}, true},
        {{7, 0, 0, 0}, {}, false},
        {{7, 3, 0, 0}, {5, 3, 0, 0}, true},
        {{7, 5, 0, 0}, {6, 4, 0, 0}, false},
        {{9, 8, 7, 1}, {6, 4, 2, 1}, true},
    };
    for (auto& c : cases)
    {
        EXPECT_EQ(c.A.Intersects(c.B), c.Expected);
        EXPECT_EQ(c.B.Intersects(c.A), c.Expected);
    }
}

template <class T>
void ExpectBytes(T value, const Bytes& expected)
{
    NativeBitOutputStream output(16);
    output.Process(value);
    auto written = output.ToArrayAndFlush();
    EXPECT_EQ(written, expected);

    NativeBitInputStream input(written);
    T read{};
    input.Process(read);
    EXPECT_EQ(read, value);
}

TEST(FixedSets, KeepTheirBytes)
{
    ExpectBytes(FixedUshortSet4{0x1234, 3, 2, 0}, {0x34, 0x12, 3, 0, 2, 0, 0, 0});

    FixedBoolArray32 flags{};
    flags.Set(33, true); // is flag 1
    flags.Set(-1, true); // is flag 31
    ExpectBytes(flags, {2, 0, 0, 0x80});
    EXPECT_EQ(flags.ToBitString(), "01" + std::string(29, '0') + "1");
    flags.Set(1, false);
    EXPECT_FALSE(flags[1]);
    EXPECT_TRUE(flags[31]);

    FixedBoolArray64 many{};
    many.Set(40, true);
    ExpectBytes(many, {0, 1, 0, 0, 0, 0, 0, 0});
}
