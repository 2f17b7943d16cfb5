/*
 * Does calendar arithmetic, time zone conversion and text for ticks counted from 0001-01-01 00:00.
 * Calendar fields become ticks in TicksOf and come back through Calendar, with std::chrono doing
 * the day arithmetic. The DateTime constructor checks the range, so sums and differences rely on
 * it to throw, while zone conversions clamp their ticks before they reach it. WriteLayout serves
 * both date types, and DateTimeOffset::TryParse splits layouts with the same TakeRun, so both
 * directions see the same runs.
 */
#include "engine/base/date_time.h"

#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "engine/base/wall_clock.h"

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <ctime>

namespace Lib::Engine
{

namespace
{

using Days = std::chrono::duration<int64_t, std::ratio<86400>>;

// 0001-01-01 and 1970-01-01
constexpr Days ZeroDay = std::chrono::sys_days(std::chrono::year(1) / 1 / 1).time_since_epoch();
// ZeroDay is -719162 days from the Unix epoch, so the epoch lies 719162 days after tick 0.
constexpr int64_t UnixEpochTicks = -ZeroDay.count() * TimeSpan::TicksPerDay;
// The last tick before the year 10000. It is below 2^62, which lets DateTime keep the kind in the
// two bits above the ticks.
constexpr int64_t MaxTicks =
    (std::chrono::sys_days(std::chrono::year(10000) / 1 / 1).time_since_epoch() - ZeroDay).count() *
        TimeSpan::TicksPerDay -
    1;

constexpr int64_t MaxOffsetMinutes = 14 * 60;

// The division drops the time of day. Ticks count from year 1 but sys_days from 1970, hence the
// shift by ZeroDay.
std::chrono::year_month_day Calendar(const DateTime& time)
{
    auto days = std::chrono::days(time.Ticks() / TimeSpan::TicksPerDay);
    return std::chrono::sys_days(std::chrono::duration_cast<std::chrono::days>(ZeroDay) + days);
}

int64_t TicksOf(int year, int month, int day, int hour, int minute, int second)
{
    std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                                     std::chrono::day(static_cast<unsigned>(day))};
    // date.ok() also knows the length of each month, so 29 February passes in 2024 and fails in
    // 2023.
    bool isDate = year >= 1 && year <= 9999 && month >= 1 && day >= 1 && date.ok();
    bool isTime = hour >= 0 && hour < 24 && minute >= 0 && minute < 60 && second >= 0 && second < 60;
    if (!isDate || !isTime)
        throw OutOfRangeError("There is no such date or time.");

    int64_t days = (std::chrono::sys_days(date).time_since_epoch() - ZeroDay).count();
    return days * TimeSpan::TicksPerDay + hour * TimeSpan::TicksPerHour + minute * TimeSpan::TicksPerMinute +
           second * TimeSpan::TicksPerSecond;
}

// How far local time is ahead of universal time at a universal reading.
int64_t LocalOffsetTicks(int64_t utcTicks)
{
    // localtime_r need not look at the time zone by itself
    static const bool isZoneRead = (tzset(), true);
    (void)isZoneRead;

    auto seconds = static_cast<time_t>((utcTicks - UnixEpochTicks) / TimeSpan::TicksPerSecond);
    tm local{};
    // When the system cannot convert the instant, local time counts as equal to universal time.
    if (!localtime_r(&seconds, &local))
        return 0;

    // before time zones, towns had offsets with seconds, which no text can show
    return local.tm_gmtoff / 60 * TimeSpan::TicksPerMinute;
}

// The first and last dates stand for "never": they stay where they are instead of leaving the range.
DateTime Clamped(int64_t ticks, TimeKind kind) { return DateTime(std::clamp<int64_t>(ticks, 0, MaxTicks), kind); }

// Multiplying before rounding keeps fractions of the unit: 1.5 seconds become 15,000,000 ticks.
TimeSpan Scaled(double value, int64_t ticksPerUnit)
{
    return TimeSpan(RoundToChecked<int64_t>(value * static_cast<double>(ticksPerUnit)));
}

// The sign is taken from the whole offset, because the hours of -00:30 are 0 and would lose it. A
// zero offset gives "+00:00".
std::string OffsetText(TimeSpan offset)
{
    std::string text = Format("{0:00}:{1:00}", std::abs(offset.Hours()), std::abs(offset.Minutes()));
    return (offset < TimeSpan() ? "-" : "+") + text;
}

// A layout is a row of runs of one letter each: "yyyy", "-", "MM"...
std::string_view TakeRun(std::string_view& layout)
{
    // The layout must not be empty here, which the loops of both callers ensure. If one letter
    // fills the rest, length is npos and substr takes all of it.
    size_t length = layout.find_first_not_of(layout[0]);
    std::string_view run = layout.substr(0, length);
    layout.remove_prefix(run.size());
    return run;
}

std::string WriteLayout(const DateTime& time, std::string_view layout, const std::string& offset)
{
    std::string text;
    // Pads with zeros on the left, so year 7 is written "0007". The value must be non-negative and
    // have no more than the given digits, or the subtraction would wrap around.
    auto number = [&](int value, int digits) {
        std::string written = std::to_string(value);
        text.append(static_cast<size_t>(digits) - written.size(), '0');
        text += written;
    };

    while (!layout.empty())
    {
        std::string_view run = TakeRun(layout);
        // Only whole runs match: a single "M" or a "yy" is copied as literal text by the last
        // branch.
        if (run == "yyyy")
            number(time.Year(), 4);
        else if (run == "MM")
            number(time.Month(), 2);
        else if (run == "dd")
            number(time.Day(), 2);
        else if (run == "HH")
            number(time.Hour(), 2);
        else if (run == "mm")
            number(time.Minute(), 2);
        else if (run == "ss")
            number(time.Second(), 2);
        else if (run[0] == 'f' && run.size() <= 7)
        {
            // The added second puts a 1 in front that keeps leading zeros. 50,000 ticks give
            // "10050000", and "fff" takes "005" from it. Further digits are cut off, not rounded.
            std::string fraction = std::to_string(TimeSpan::TicksPerSecond + time.Ticks() % TimeSpan::TicksPerSecond);
            text += fraction.substr(1, run.size());
        }
        else if (run == "K")
            text += offset;
        else
            text += run;
    }
    return text;
}

// Exactly so many digits from the front of the text, or -1.
int TakeDigits(std::string_view& text, size_t count)
{
    int value = 0;
    for (size_t i = 0; i < count; i++)
    {
        // A failure leaves the text as it was, since the prefix is removed only after the last
        // digit. Callers ask for at most 7 digits, which fit an int.
        if (i >= text.size() || text[i] < '0' || text[i] > '9')
            return -1;
        value = value * 10 + (text[i] - '0');
    }
    text.remove_prefix(count);
    return value;
}

// "Z", "+03:00" or nothing, in minutes; none when the text goes on differently.
std::optional<int> TakeOffset(std::string_view& text)
{
    // Any other character also means no offset and stays in the text, where the next run of the
    // layout or the final check for leftovers has to deal with it.
    if (text.empty() || (text[0] != 'Z' && text[0] != '+' && text[0] != '-'))
        return 0;

    char first = text[0];
    text.remove_prefix(1);
    if (first == 'Z')
        return 0;

    int hours = TakeDigits(text, 2);
    if (hours < 0 || !text.starts_with(':'))
        return std::nullopt;
    text.remove_prefix(1);
    int minutes = TakeDigits(text, 2);
    // 14:00 is 840 minutes and passes, 14:01 does not. This is the limit that the DateTimeOffset
    // constructor enforces too.
    if (minutes < 0 || minutes > 59 || hours * 60 + minutes > MaxOffsetMinutes)
        return std::nullopt;
    // The sign covers hours and minutes together: "-03:30" gives -210.
    return (first == '-' ? -1 : 1) * (hours * 60 + minutes);
}

}

// The parts need not stay within a clock's limits: 330 minutes make 5 hours and 30 minutes. The
// tick constants are int64_t, so the products are computed in 64 bits.
TimeSpan::TimeSpan(int hours, int minutes, int seconds)
    : Ticks(hours * TicksPerHour + minutes * TicksPerMinute + seconds * TicksPerSecond)
{}

TimeSpan TimeSpan::FromMilliseconds(double value) { return Scaled(value, TicksPerMillisecond); }

TimeSpan TimeSpan::FromSeconds(double value) { return Scaled(value, TicksPerSecond); }

TimeSpan TimeSpan::FromMinutes(double value) { return Scaled(value, TicksPerMinute); }

TimeSpan TimeSpan::FromHours(double value) { return Scaled(value, TicksPerHour); }

TimeSpan TimeSpan::FromDays(double value) { return Scaled(value, TicksPerDay); }

TimeSpan TimeSpan::operator+(TimeSpan other) const
{
    TimeSpan sum;
    // The builtin reports overflow instead of running into undefined signed arithmetic.
    if (__builtin_add_overflow(Ticks, other.Ticks, &sum.Ticks))
        throw OverflowError("The time span is too long.");
    return sum;
}

TimeSpan TimeSpan::operator-(TimeSpan other) const
{
    TimeSpan difference;
    if (__builtin_sub_overflow(Ticks, other.Ticks, &difference.Ticks))
        throw OverflowError("The time span is too long.");
    return difference;
}

std::string TimeSpan::ToString() const
{
    // the smallest span has no positive counterpart, so each part loses its sign on its own
    std::string text = Ticks < 0 ? "-" : "";
    // Days appear only when there are some: 25 h 30 min is written "1.01:30:00", 90 minutes
    // "01:30:00".
    if (Days() != 0)
        text += Format("{0}.", std::abs(Days()));
    text += Format("{0:00}:{1:00}:{2:00}", std::abs(Hours()), std::abs(Minutes()), std::abs(Seconds()));
    // A fraction has seven digits, zeros included: half a second is 5,000,000 ticks, and 15000000
    // without its first digit gives ".5000000".
    if (int64_t fraction = std::abs(Ticks % TicksPerSecond))
        text += '.' + std::to_string(TicksPerSecond + fraction).substr(1);
    return text;
}

std::optional<TimeSpan> TimeSpan::TryParse(std::string_view text)
{
    text = Trim(text);
    bool isNegative = text.starts_with('-');
    // The bool counts as 1 or 0, so a character goes only when it is the minus.
    text.remove_prefix(isNegative);

    // days stand before a point that lies left of the first colon
    int64_t days = 0;
    size_t point = text.find('.');
    // In "1.02:03:04.5" the first point precedes the first colon and ends the days. In
    // "02:03:04.5" it follows the colon and belongs to the fraction.
    if (point < text.find(':') && point != std::string_view::npos)
    {
        auto number = TryParseInt<uint32_t>(text.substr(0, point));
        // The number must begin with a digit, so a second sign, as in "--1.00:00:00", is refused
        // here.
        if (!number || text[0] < '0' || text[0] > '9')
            return std::nullopt;
        days = *number;
        text.remove_prefix(point + 1);
    }

    int parts[3];
    constexpr int limits[3] = {24, 60, 60};
    for (int i = 0; i < 3; i++)
    {
        if (i > 0 && !text.starts_with(':'))
            return std::nullopt;
        // Removes the colon before minutes and seconds; the hours have none.
        text.remove_prefix(i > 0);
        parts[i] = TakeDigits(text, 2);
        // Hours stop at 23 because more of them have to be written as days. A -1 from TakeDigits
        // ends here too.
        if (parts[i] < 0 || parts[i] >= limits[i])
            return std::nullopt;
    }

    int64_t fraction = 0;
    // The length covers the point and one to seven digits. A longer fraction stays in the text and
    // fails the check for leftovers below.
    if (text.starts_with('.') && text.size() > 1 && text.size() <= 8)
    {
        text.remove_prefix(1);
        size_t digits = text.size();
        fraction = TakeDigits(text, digits);
        // Scales to ticks: ".5" is read as 5 and becomes 5,000,000. The -1 of a failed read stays
        // negative through this, so the next check still finds it.
        for (; digits < 7; digits++)
            fraction *= 10;
    }
    if (!text.empty() || fraction < 0)
        return std::nullopt;

    // counted downwards, because the smallest span has no positive counterpart
    int64_t ticks = -(TimeSpan(parts[0], parts[1], parts[2]).Ticks + fraction);
    // The day count may be any uint32_t, far more than 64 bits of ticks can hold, so both steps
    // are checked.
    if (__builtin_mul_overflow(-days, TicksPerDay, &days) || __builtin_add_overflow(ticks, days, &ticks))
        return std::nullopt;
    if (isNegative)
        return TimeSpan(ticks);
    // "10675199.02:48:05.4775808" is one tick more than Max(). With a minus in front it is Min()
    // and has already been returned.
    if (ticks == Min().Ticks)
        return std::nullopt;
    return TimeSpan(-ticks);
}

TimeSpan TimeSpan::Parse(std::string_view text)
{
    if (auto span = TryParse(text))
        return *span;
    throw FormatError("Not a time span: " + std::string(text));
}

// Negative ticks would spill into the bits of the kind, but the check below throws before such an
// object can be used.
DateTime::DateTime(int64_t ticks, TimeKind kind)
    : _data(static_cast<uint64_t>(ticks) | static_cast<uint64_t>(kind) << KindShift)
{
    if (ticks < 0 || ticks > MaxTicks)
        throw OutOfRangeError("The date lies outside of the years 1 to 9999.", "ticks");
}

DateTime::DateTime(int year, int month, int day, TimeKind kind) : DateTime(year, month, day, 0, 0, 0, kind) {}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, TimeKind kind)
    : DateTime(TicksOf(year, month, day, hour, minute, second), kind)
{}

DateTime DateTime::Max() { return DateTime(MaxTicks); }

DateTime DateTime::UtcNow() { return WallClock::Read(); }

DateTime DateTime::Now() { return UtcNow().ToLocal(); }

DateTime DateTime::FromUnixSeconds(int64_t seconds)
{
    // The limits are compared in seconds, before the multiplication, which therefore cannot
    // overflow. The first is -62135596800, the start of year 1.
    constexpr int64_t first = -UnixEpochTicks / TimeSpan::TicksPerSecond;
    constexpr int64_t last = (MaxTicks - UnixEpochTicks) / TimeSpan::TicksPerSecond;
    if (seconds < first || seconds > last)
        throw OutOfRangeError("The date lies outside of the years 1 to 9999.", "seconds");
    return DateTime(UnixEpochTicks + seconds * TimeSpan::TicksPerSecond, TimeKind::Utc);
}

int DateTime::Year() const { return static_cast<int>(Calendar(*this).year()); }

int DateTime::Month() const { return static_cast<int>(static_cast<unsigned>(Calendar(*this).month())); }

int DateTime::Day() const { return static_cast<int>(static_cast<unsigned>(Calendar(*this).day())); }

// Midnight of the same day, with the kind kept.
DateTime DateTime::Date() const { return DateTime(Ticks() - TimeOfDay().Ticks, Kind()); }

DateTime DateTime::ToUtc() const
{
    if (Kind() == TimeKind::Utc)
        return *this;

    // the offset at the instant itself, which differs from the first guess only near a change of the clocks
    int64_t guess = Ticks() - LocalOffsetTicks(Ticks());
    // Take clocks that go from +01:00 to +02:00 at 01:00 universal time, and a local reading of
    // 01:30 that day. Looked up as if universal, it gets +02:00 and the guess is 23:30 the day
    // before. The offset there is +01:00, which gives the right 00:30.
    return Clamped(Ticks() - LocalOffsetTicks(guess), TimeKind::Utc);
}

DateTime DateTime::ToLocal() const
{
    if (Kind() == TimeKind::Local)
        return *this;
    // The reading is already universal here, so one lookup is enough, unlike in ToUtc.
    return Clamped(Ticks() + LocalOffsetTicks(Ticks()), TimeKind::Local);
}

// The epoch is a whole number of seconds, so subtracting the quotients is exact: half a second
// before 1970 gives -1. An unspecified reading counts as local, through ToUtc.
int64_t DateTime::ToUnixSeconds() const
{
    // ticks are never negative, so this rounds down also before 1970
    return ToUtc().Ticks() / TimeSpan::TicksPerSecond - UnixEpochTicks / TimeSpan::TicksPerSecond;
}

std::string DateTime::ToText(std::string_view layout) const
{
    // Stays empty for an unspecified kind, so K then writes nothing. For a local reading of 15:00
    // that is 12:00 in universal time, the difference gives "+03:00".
    std::string offset;
    if (Kind() == TimeKind::Utc)
        offset = "Z";
    else if (Kind() == TimeKind::Local)
        offset = OffsetText(*this - ToUtc());
    return WriteLayout(*this, layout, offset);
}

std::string DateTime::ToString() const { return ToText("yyyy-MM-dd HH:mm:ss"); }

DateTime DateTime::operator+(TimeSpan span) const
{
    int64_t ticks = 0;
    // An overflowed sum is replaced by -1, which the constructor rejects, so callers get the same
    // OutOfRangeError as for any other date outside the range.
    if (__builtin_add_overflow(Ticks(), span.Ticks, &ticks))
        ticks = -1;
    return DateTime(ticks, Kind());
}

DateTime DateTime::operator-(TimeSpan span) const
{
    int64_t ticks = 0;
    if (__builtin_sub_overflow(Ticks(), span.Ticks, &ticks))
        ticks = -1;
    return DateTime(ticks, Kind());
}

// 15:00 at +03:00 is stored as 12:00 universal time and 180 minutes. The kind of the reading plays
// no part, and the subtraction itself throws if the instant falls outside the range.
DateTimeOffset::DateTimeOffset(DateTime reading, TimeSpan offset)
    : _utc((reading - offset).WithKind(TimeKind::Utc)),
      _offsetMinutes(static_cast<int16_t>(offset.Ticks / TimeSpan::TicksPerMinute))
{
    // Runs after the offset was narrowed to 16 bits, but throws for each value that would not have
    // fit, as the limit is 840 minutes.
    if (offset.Ticks % TimeSpan::TicksPerMinute != 0 || std::abs(offset.TotalMinutes()) > MaxOffsetMinutes)
        throw OutOfRangeError("An offset has whole minutes and at most 14 hours.", "offset");
}

// For a universal reading ToUtc returns the reading itself, so the offset is zero.
DateTimeOffset::DateTimeOffset(DateTime reading) : DateTimeOffset(reading, reading - reading.ToUtc()) {}

// The kind is unspecified because the offset need not be that of the local zone.
DateTime DateTimeOffset::Reading() const { return (_utc + Offset()).WithKind(TimeKind::Unspecified); }

std::string DateTimeOffset::ToText(std::string_view layout) const
{
    // The offset is always written in numbers, so K gives "+00:00" for universal time and not "Z".
    return WriteLayout(Reading(), layout, OffsetText(Offset()));
}

std::optional<DateTimeOffset> DateTimeOffset::TryParse(std::string_view text, std::string_view layout)
{
    // Fields that the layout does not name keep these values, so a layout of "HH:mm" yields a time
    // on 0001-01-01.
    int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0;
    int64_t fraction = 0;
    int offset = 0;

    struct
    {
        std::string_view Run;
        int& Value;
    } fields[] = {
        {"yyyy", year}, {"MM", month}, {"dd", day}, {"HH", hour}, {"mm", minute}, {"ss", second},
    };

    while (!layout.empty())
    {
        std::string_view run = TakeRun(layout);
        auto* field = std::ranges::find(fields, run, [](auto& f) { return f.Run; });
        if (field != std::end(fields))
        {
            // The length of the run is the number of digits required: "MM" accepts "03" but not
            // "3".
            field->Value = TakeDigits(text, run.size());
            if (field->Value < 0)
                return std::nullopt;
        }
        else if (run[0] == 'f' && run.size() <= 7)
        {
            fraction = TakeDigits(text, run.size());
            if (fraction < 0)
                return std::nullopt;
            // Scales to ticks, as in TimeSpan::TryParse: "005" for "fff" is 5, and four more zeros
            // make it 50,000.
            for (size_t digits = run.size(); digits < 7; digits++)
                fraction *= 10;
        }
        else if (run == "K")
        {
            auto found = TakeOffset(text);
            if (!found)
                return std::nullopt;
            offset = *found;
        }
        else if (text.starts_with(run))
            text.remove_prefix(run.size());
        else
            return std::nullopt;
    }
    if (!text.empty())
        return std::nullopt;

    // The digits may still name no real date, such as 30 February, or an instant outside the
    // range, such as 0001-01-01 00:00 at +03:00. The constructors find both, and their error
    // becomes an empty result.
    try
    {
        DateTime reading(year, month, day, hour, minute, second);
        return DateTimeOffset(reading + TimeSpan(fraction), TimeSpan(0, offset, 0));
    }
    catch (const OutOfRangeError&)
    {
        return std::nullopt;
    }
}

DateTimeOffset DateTimeOffset::Parse(std::string_view text, std::string_view layout)
{
    if (auto time = TryParse(text, layout))
        return *time;
    throw FormatError(Format("Not a date of the layout {0}: {1}", layout, text));
}

}
