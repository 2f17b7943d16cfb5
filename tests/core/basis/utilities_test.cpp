/*
 * Checks the small helpers for lists, maps, texts, hashes, formats, ranges and the command line,
 * mostly at their limits. The tests are independent calls with known results and share no fixture.
 * Only the command line test touches state of the whole process, and it puts the old arguments
 * back at the end.
 */
#include "core/basis/command_line_parser.h"
#include "core/basis/formats.h"
#include "core/basis/hash_utils.h"
#include "core/basis/maps.h"
#include "core/basis/sequences.h"
#include "core/basis/string_extension.h"
#include "core/struct/ranges.h"
#include "engine/base/process.h"

#include <gtest/gtest.h>

#include <numeric>

using namespace Lib::Basis;
using namespace Lib::Struct;
using namespace Lib::Engine;

TEST(Sequences, InterpolatePercentiles)
{
    // The input needn't be sorted. In 1, 2, 3, 4 the middle lies halfway between 2 and 3, hence
    // 2.5.
    EXPECT_EQ(PercentileWithLerp({4, 1, 3, 2}, 0.5f), 2.5f);
    EXPECT_EQ(PercentileWithLerp({4, 1, 3, 2}, 1), 4);
    EXPECT_EQ(MedianWithLerp({7}), 7);
    // The share must be above 0 and at most 1; NaN is refused like any value outside.
    EXPECT_THROW(PercentileWithLerp({1, 2}, 0), OutOfRangeError);
    EXPECT_THROW(PercentileWithLerp({1, 2}, std::nanf("")), OutOfRangeError);
    EXPECT_THROW(MedianWithLerp({}), ArgumentError);
}

TEST(Sequences, CutScanAndPick)
{
    const std::vector<int> five{1, 2, 3, 4, 5};
    EXPECT_EQ(ChunkBy(five, 2), (std::vector<std::vector<int>>{{1, 2}, {3, 4}, {5}}));
    EXPECT_THROW(ChunkBy(five, 0), OutOfRangeError);
    // The start value is part of the result, so five items give six sums.
    EXPECT_EQ(Scan(five, std::plus(), 10), (std::vector{10, 11, 13, 16, 20, 25}));
    // The first item of each key stays: 4 and 5 have the same remainders as 1 and 2.
    EXPECT_EQ(DistinctBy(five, [](int item) { return item % 3; }), (std::vector{1, 2, 3}));

    std::vector<int> shuffled(100);
    std::iota(shuffled.begin(), shuffled.end(), 0);
    const auto before = shuffled;
    Shuffle(shuffled);
    // Could fail by chance only if all 100 items fell back into their old order, which is too
    // unlikely to matter.
    EXPECT_NE(shuffled, before);
    EXPECT_TRUE(std::ranges::is_permutation(shuffled, before));
}

TEST(Maps, CountAndCollect)
{
    Map<std::string, int> counts;
    // A missing key counts as 0, and the new count is returned.
    Increment(counts, "a");
    EXPECT_EQ(Increment(counts, "a"), 2);
    EXPECT_EQ(GetValueOrDefault(counts, "b", 7), 7);

    std::map<int, std::vector<int>> lists;
    // Creates the list for a key that isn't there yet.
    AddToList(lists, 1, 4);
    AddToCollection(lists, 1, 5);
    EXPECT_EQ(lists[1], (std::vector{4, 5}));
}

TEST(Texts, AreCutAndReplaced)
{
    // The pairs are applied one after another, each to the result of the last: "abc" becomes
    // "bbc", then "ccc".
    EXPECT_EQ(ReplaceMulti("abc", {{"a", "b"}, {"b", "c"}}), "ccc");
    // Inserted text isn't searched again for the same key; otherwise this replacement would never
    // end.
    EXPECT_EQ(ReplaceMulti("x[N]y[N]", Map<std::string, std::string>{{"[N]", "[N][N]"}}), "x[N][N]y[N][N]");
    EXPECT_THROW(Replace("abc", "", "x"), ArgumentError);
    EXPECT_EQ(TryRemoveFromEnd("sword.asset", ".asset"), "sword");
    EXPECT_EQ(TryRemoveFromEnd("sword", ".asset"), "sword");
    // The size counts letters, not bytes. Each of these takes two bytes in UTF-8, and a cut by
    // bytes would give single letters.
    EXPECT_EQ(SplitIntoChunksWithMaxSize("абвгд", 2), (std::vector<std::string>{"аб", "вг", "д"}));
    EXPECT_TRUE(ContainsIgnoreCase("Большой Меч", "МЕЧ"));

    // Every capital behind the first letter gets an underscore, so "HP" is split too, but one that
    // already follows an underscore gets no second.
    struct
    {
        const char* From;
        const char* To;
    } names[] = {{"PlayerClassId", "player_class_id"}, {"already_Snake", "already_snake"}, {"HP", "h_p"}, {"", ""}};
    for (auto& name : names)
        EXPECT_EQ(PascalCaseToSnakeCase(name.From), name.To);
}

TEST(Texts, HaveDigestsThatPeersAndStoredIdsRelyOn)
{
    EXPECT_EQ(SHA1AsHexString("abc"), "A9993E364706816ABA3E25717850C26C9CD0D89D");
    // the digest is 900150983cd24fb0d6963f7d28e17f72
    EXPECT_EQ(ToGuidAsMd5Hash("abc").ToString(), "98500190-d23c-b04f-d696-3f7d28e17f72");
}

TEST(Formats, ShowSizesNumeralsAndTimesOfDay)
{
    // A unit is 1024 of the one before and is chosen before rounding, so one byte less than a
    // megabyte shows as 1024.0KB. MB is the largest unit, even for 5 billion bytes.
    struct
    {
        std::int64_t Size;
        const char* Text;
    } sizes[] = {{512, "512.0B"},       {1023, "1023.0B"},  {1536, "1.5KB"},
                 {1048575, "1024.0KB"}, {1048576, "1.0MB"}, {5'000'000'000, "4768.4MB"}};
    for (auto& size : sizes)
        EXPECT_EQ(DownloadSize(size.Size), size.Text);

    EXPECT_EQ(ToRoman(1994), "MCMXCIV");
    EXPECT_EQ(ToRoman(3999), "MMMCMXCIX");
    // There is no numeral for zero, so it gives an empty text; 3999 is the largest number
    // accepted.
    EXPECT_EQ(ToRoman(0), "");
    EXPECT_THROW(ToRoman(4000), OutOfRangeError);
    EXPECT_THROW(ToRoman(-1), OutOfRangeError);

    EXPECT_EQ(CycleTo24Hour(TimeSpan(-1, 0, 0)), TimeSpan(23, 0, 0));
    EXPECT_EQ(CycleTo24Hour(TimeSpan(25, 0, 0)), TimeSpan(1, 0, 0));
    // Whole days end at 0:00, never at 24:00.
    EXPECT_EQ(CycleTo24Hour(TimeSpan(-48, 0, 0)), TimeSpan());
}

TEST(FloatRange, KeepsReversedEndsApart)
{
    // Reversed ends aren't swapped: nothing is at least 2 and at most 1. Clamp tests the first end
    // before the second, so 0 gives 2 and 3 gives 1.
    EXPECT_FALSE(FloatRange(2, 1).IsInsideRange(1.5f));
    EXPECT_EQ(FloatRange(2, 1).Clamp(0), 2);
    EXPECT_EQ(FloatRange(2, 1).Clamp(3), 1);
    EXPECT_EQ(FloatRange(2, 6).Lerp(0.25f), 3);
    // Shares above 1 stop at the far end instead of running on to 10.
    EXPECT_EQ(FloatRange(2, 6).Lerp(2), 6);
}

TEST(CommandLineParser, TakesTheValueBehindTheFirstKey)
{
    // The arguments belong to the whole process, so they are kept here for the last line.
    const auto before = Arguments();
    auto set = [](std::vector<std::string> arguments) {
        std::vector<char*> pointers;
        for (auto& argument : arguments)
            pointers.push_back(argument.data());
        // The pointers lead into this call's own copy of the texts, so SetArguments must not hold
        // on to them after it returns.
        SetArguments(static_cast<int>(pointers.size()), pointers.data());
    };

    set({"game", "--port", " 7000", "-log", "--port", "1", "--bad", "-1", "--big", "4294967296", "--last"});
    // The first "--port" wins, and its text comes back with the blank. Only the reading as a
    // number skips it.
    EXPECT_EQ(CommandLineParser::GetArgumentValue("--port"), " 7000");
    EXPECT_EQ(CommandLineParser::GetUIntArgumentValue("--port"), 7000u);
    EXPECT_EQ(CommandLineParser::GetUIntArgumentValue("--bad"), std::nullopt);
    // 4294967296 is 2 to the power of 32, one more than 32 bits can hold. It gives no value rather
    // than wrapping to 0.
    EXPECT_EQ(CommandLineParser::GetUIntArgumentValue("--big"), std::nullopt);
    // Nothing follows the last key, so it has no value, though it still counts as present.
    EXPECT_EQ(CommandLineParser::GetArgumentValue("--last"), std::nullopt);
    EXPECT_TRUE(CommandLineParser::HasArgument("--last"));
    EXPECT_TRUE(CommandLineParser::HasArgument("-log"));
    EXPECT_FALSE(CommandLineParser::HasArgument("--Last"));
    set(before);
}
