#pragma once

#include <compare>
#include <cstdint>
#include <functional>
#include <limits>
#include <optional>
#include <string>
#include <string_view>

// Points in time and distances between them, counted in ticks of 100 ns. A result outside the range is an
// OutOfRangeError (dates) or an OverflowError (spans).

namespace Lib::Engine
{

class TimeSpan
{
public:
    static constexpr int64_t TicksPerMillisecond = 10'000;
    static constexpr int64_t TicksPerSecond = 1000 * TicksPerMillisecond;
    static constexpr int64_t TicksPerMinute = 60 * TicksPerSecond;
    static constexpr int64_t TicksPerHour = 60 * TicksPerMinute;
    static constexpr int64_t TicksPerDay = 24 * TicksPerHour;

    int64_t Ticks = 0;

    constexpr TimeSpan() = default;
    constexpr explicit TimeSpan(int64_t ticks) : Ticks(ticks) {}
    TimeSpan(int hours, int minutes, int seconds);

    static constexpr TimeSpan Min() { return TimeSpan(std::numeric_limits<int64_t>::min()); }
    static constexpr TimeSpan Max() { return TimeSpan(std::numeric_limits<int64_t>::max()); }

    static TimeSpan FromMilliseconds(double value);
    static TimeSpan FromSeconds(double value);
    static TimeSpan FromMinutes(double value);
    static TimeSpan FromHours(double value);
    static TimeSpan FromDays(double value);

    // the parts of the span, all with its sign: 25 h 30 min has 1 day, 1 hour and 30 minutes
    constexpr int Days() const { return static_cast<int>(Ticks / TicksPerDay); }
    constexpr int Hours() const { return static_cast<int>(Ticks / TicksPerHour % 24); }
    constexpr int Minutes() const { return static_cast<int>(Ticks / TicksPerMinute % 60); }
    constexpr int Seconds() const { return static_cast<int>(Ticks / TicksPerSecond % 60); }

    // the whole span in one unit
    constexpr double TotalDays() const { return static_cast<double>(Ticks) / TicksPerDay; }
    constexpr double TotalHours() const { return static_cast<double>(Ticks) / TicksPerHour; }
    constexpr double TotalMinutes() const { return static_cast<double>(Ticks) / TicksPerMinute; }
    constexpr double TotalSeconds() const { return static_cast<double>(Ticks) / TicksPerSecond; }

    // "[-][d.]hh:mm:ss[.fffffff]"
    std::string ToString() const;
    static std::optional<TimeSpan> TryParse(std::string_view text);
    static TimeSpan Parse(std::string_view text);

    auto operator<=>(const TimeSpan&) const = default;

    TimeSpan operator+(TimeSpan other) const;
    TimeSpan operator-(TimeSpan other) const;
    TimeSpan& operator+=(TimeSpan other) { return *this = *this + other; }
};

enum class TimeKind : uint8_t
{
    // nobody said what the reading refers to; conversions take it for universal time when asked for local time, and
    // for local time when asked for universal time
    Unspecified,
    Utc,
    Local,
};

// A calendar reading and what it refers to. Comparisons look at the reading alone: convert first where kinds differ.
class DateTime
{
public:
    // 0001-01-01 00:00:00
    constexpr DateTime() = default;
    explicit DateTime(int64_t ticks, TimeKind kind = TimeKind::Unspecified);
    DateTime(int year, int month, int day, TimeKind kind = TimeKind::Unspecified);
    DateTime(int year, int month, int day, int hour, int minute, int second, TimeKind kind = TimeKind::Unspecified);

    static DateTime Min() { return {}; }
    static DateTime Max();
    static DateTime UtcNow();
    static DateTime Now();
    static DateTime FromUnixSeconds(int64_t seconds);

    int64_t Ticks() const { return static_cast<int64_t>(_data & TickMask); }
    TimeKind Kind() const { return static_cast<TimeKind>(_data >> KindShift); }
    DateTime WithKind(TimeKind kind) const { return DateTime(Ticks(), kind); }

    int Year() const;
    int Month() const;
    int Day() const;
    int Hour() const { return TimeOfDay().Hours(); }
    int Minute() const { return TimeOfDay().Minutes(); }
    int Second() const { return TimeOfDay().Seconds(); }

    DateTime Date() const;
    TimeSpan TimeOfDay() const { return TimeSpan(Ticks() % TimeSpan::TicksPerDay); }

    DateTime ToUtc() const;
    DateTime ToLocal() const;

    // whole seconds since 1970-01-01 in universal time, rounded down
    int64_t ToUnixSeconds() const;

    // `layout` is made of yyyy MM dd HH mm ss, a run of f for a fraction of so many digits, K for the offset ("Z",
    // "+03:00", or nothing when the kind is unspecified), and literal characters, among them T and Z.
    std::string ToText(std::string_view layout) const;

    // as "yyyy-MM-dd HH:mm:ss"
    std::string ToString() const;

    DateTime operator+(TimeSpan span) const;
    DateTime operator-(TimeSpan span) const;
    TimeSpan operator-(DateTime other) const { return TimeSpan(Ticks() - other.Ticks()); }
    DateTime& operator+=(TimeSpan span) { return *this = *this + span; }

    bool operator==(const DateTime& other) const { return Ticks() == other.Ticks(); }
    auto operator<=>(const DateTime& other) const { return Ticks() <=> other.Ticks(); }

private:
    static constexpr int KindShift = 62;
    static constexpr uint64_t TickMask = (uint64_t(1) << KindShift) - 1;

    uint64_t _data = 0;
};

// A reading with its distance from universal time. Equal instants are equal, whatever their offsets.
class DateTimeOffset
{
public:
    constexpr DateTimeOffset() = default;

    // `reading` as a clock at `offset` shows it; the offset has whole minutes and at most 14 hours.
    DateTimeOffset(DateTime reading, TimeSpan offset);

    // The offset follows from the kind; an unspecified reading counts as local.
    explicit DateTimeOffset(DateTime reading);

    static DateTimeOffset UtcNow() { return DateTimeOffset(DateTime::UtcNow()); }
    static DateTimeOffset FromUnixSeconds(int64_t seconds)
    {
        return DateTimeOffset(DateTime::FromUnixSeconds(seconds));
    }

    DateTime Reading() const;
    DateTime Utc() const { return _utc.WithKind(TimeKind::Utc); }
    TimeSpan Offset() const { return TimeSpan(_offsetMinutes * TimeSpan::TicksPerMinute); }
    int64_t ToUnixSeconds() const { return Utc().ToUnixSeconds(); }

    // Layouts as those of DateTime; K always gives an offset.
    std::string ToText(std::string_view layout) const;

    // The text must have exactly this layout. Where it names no offset, universal time is meant.
    static std::optional<DateTimeOffset> TryParse(std::string_view text, std::string_view layout);

    // else a FormatError
    static DateTimeOffset Parse(std::string_view text, std::string_view layout);

    bool operator==(const DateTimeOffset& other) const { return _utc == other._utc; }
    auto operator<=>(const DateTimeOffset& other) const { return _utc <=> other._utc; }

private:
    DateTime _utc;
    int16_t _offsetMinutes = 0;
};

}

template <>
struct std::hash<Lib::Engine::TimeSpan>
{
    size_t operator()(Lib::Engine::TimeSpan span) const noexcept { return std::hash<int64_t>()(span.Ticks); }
};

template <>
struct std::hash<Lib::Engine::DateTime>
{
    size_t operator()(Lib::Engine::DateTime time) const noexcept { return std::hash<int64_t>()(time.Ticks()); }
};
