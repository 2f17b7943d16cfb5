/*
 * Checks how dates, points in time and time spans are read, written and calculated. Tables of
 * texts go through the parsers, and each result is written back out for comparison, so reading and
 * writing are tested against each other. The test of local time sets the time zone of the whole
 * process and clears it again at its end.
 */
#include "engine/base/date_time.h"
#include "engine/base/error.h"

#include <cstdlib>
#include <ctime>
#include <gtest/gtest.h>

namespace Lib::Engine
{

TEST(DateTime, ReadsAndWritesFixedLayouts)
{
    // The offset is taken away to reach UTC: 12:00+02:00 gives 10:00, and 00:10-02:30 gives 02:40.
    // A text without an offset counts as UTC under K. The last row is refused because one hour
    // before the first moment of year 1 cannot be held.
    struct
    {
        const char *Text, *Layout;
        const char* Utc; // none: refused
    } cases[] = {
        {"2024-05-01T10:00:00Z", "yyyy-MM-ddTHH:mm:ssK", "2024-05-01T10:00:00.0000000Z"},
        {"2024-05-01T12:00:00+02:00", "yyyy-MM-ddTHH:mm:ssK", "2024-05-01T10:00:00.0000000Z"},
        {"2024-05-01T00:10:00-02:30", "yyyy-MM-ddTHH:mm:ssK", "2024-05-01T02:40:00.0000000Z"},
        {"2024-05-01T10:00:00", "yyyy-MM-ddTHH:mm:ssK", "2024-05-01T10:00:00.0000000Z"},
        {"2024-02-29T10:00:00.123Z", "yyyy-MM-ddTHH:mm:ss.fffZ", "2024-02-29T10:00:00.1230000Z"},
        {"0001-01-01 00:00:00", "yyyy-MM-dd HH:mm:ss", "0001-01-01T00:00:00.0000000Z"},
        {"2023-02-29 10:00:00", "yyyy-MM-dd HH:mm:ss", nullptr},
        {"2024-05-01 24:00:00", "yyyy-MM-dd HH:mm:ss", nullptr},
        {"2024-05-01 10:00:00 ", "yyyy-MM-dd HH:mm:ss", nullptr},
        {"2024-05-01 10:00", "yyyy-MM-dd HH:mm:ss", nullptr},
        {"2024-05-01T10:00:00.5Z", "yyyy-MM-ddTHH:mm:ss.ffZ", nullptr},
        {"2024-05-01T10:00:00+99:00", "yyyy-MM-ddTHH:mm:ssK", nullptr},
        {"0001-01-01T00:00:00+01:00", "yyyy-MM-ddTHH:mm:ssK", nullptr},
    };
    for (auto& c : cases)
    {
        auto time = DateTimeOffset::TryParse(c.Text, c.Layout);
        // This must stop the test on a mismatch: below, a refused row that was read after all
        // would compare a string with a null pointer.
        ASSERT_EQ(time.has_value(), c.Utc != nullptr) << c.Text;
        if (time)
            EXPECT_EQ(time->Utc().ToText("yyyy-MM-ddTHH:mm:ss.fffffffK"), c.Utc);
    }
    EXPECT_EQ(DateTimeOffset::Parse("2024-05-01T12:00:00+02:00", "yyyy-MM-ddTHH:mm:ssK").ToText("HH:mmK"),
              "12:00+02:00");
}

TEST(DateTime, CountsFromTheUnixEpoch)
{
    EXPECT_EQ(DateTime(1970, 1, 1, TimeKind::Utc).ToUnixSeconds(), 0);
    EXPECT_EQ(DateTime::FromUnixSeconds(1714557600).ToString(), "2024-05-01 10:00:00");
    EXPECT_EQ((DateTime::FromUnixSeconds(0) - TimeSpan(1)).ToUnixSeconds(), -1);
    EXPECT_THROW(DateTime::FromUnixSeconds(INT64_MAX), OutOfRangeError);
    EXPECT_THROW(DateTime::Max() + TimeSpan(1), OutOfRangeError);
    EXPECT_THROW(DateTime() + TimeSpan::Min(), OutOfRangeError);
}

TEST(DateTime, FollowsTheLocalClock)
{
    // In this notation the sign is reversed, so CET-1 lies one hour east of UTC. Summer time runs
    // from the last Sunday of March to the last Sunday of October. The C library takes up the
    // change with tzset().
    setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
    tzset();

    DateTime winter(2024, 1, 1, 12, 0, 0, TimeKind::Utc);
    DateTime summer(2024, 7, 1, 12, 0, 0, TimeKind::Utc);
    EXPECT_EQ(winter.ToLocal().ToText("HH:mmK"), "13:00+01:00");
    EXPECT_EQ(summer.ToLocal().ToText("HH:mmK"), "14:00+02:00");

    // every half hour around both changes of the clocks comes back, except the hour that the clocks show twice
    for (DateTime change : {DateTime(2024, 3, 31, TimeKind::Utc), DateTime(2024, 10, 27, 2, 0, 0, TimeKind::Utc)})
        for (int i = 0; i < 8; i++)
        {
            // The October run starts at 02:00 UTC because local times from 02:00 to 03:00 occur
            // twice, for 00:00 to 02:00 UTC, and could not be turned back with certainty.
            DateTime time = change + TimeSpan(0, 30 * i, 0);
            EXPECT_EQ(time.ToLocal().ToUtc(), time) << time.ToString();
        }

    // "never" stays what it is
    EXPECT_EQ(DateTime().WithKind(TimeKind::Local).ToUtc(), DateTime());

    unsetenv("TZ");
    tzset();
}

TEST(TimeSpan, ReadsWhatItWrites)
{
    struct
    {
        // One sign stands for the whole span: minus 25 hours 30 minutes is "-1.01:30:00". Min lies
        // one step further from zero than Max, so its text cannot be read as a positive span and
        // then negated.
        TimeSpan Span;
        const char* Text;
    } cases[] = {
        {TimeSpan(1, 2, 3), "01:02:03"},
        {TimeSpan(-25, -30, 0), "-1.01:30:00"},
        {TimeSpan::FromSeconds(0.5), "00:00:00.5000000"},
        {TimeSpan::Min(), "-10675199.02:48:05.4775808"},
        {TimeSpan::Max(), "10675199.02:48:05.4775807"},
    };
    for (auto& c : cases)
    {
        EXPECT_EQ(c.Span.ToString(), c.Text);
        EXPECT_EQ(TimeSpan::Parse(c.Text), c.Span) << c.Text;
    }
    for (const char* text : {"", "1", "24:00:00", "1:00:00", "00:00:00.", "00:00:00.12345678", "--01:00:00",
                             "-1.-1:00:00", "10675199.02:48:05.4775808", "99999999.00:00:00"})
        EXPECT_EQ(TimeSpan::TryParse(text), std::nullopt) << text;
    EXPECT_THROW(TimeSpan::Min() - TimeSpan(1), OverflowError);
}

}
