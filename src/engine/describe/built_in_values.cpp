#include "engine/describe/built_in_values.h"

#include "engine/base/color.h"
#include "engine/base/curve.h"
#include "engine/base/date_time.h"
#include "engine/base/guid.h"
#include "engine/base/rect.h"
#include "engine/base/vectors.h"
#include "engine/describe/type_table.h"

namespace Lib::Engine
{

namespace
{

// `Count` numbers, or rows, in a row
template <class T, class Element, std::size_t Count>
void DescribeList()
{
    static_assert(sizeof(T) == sizeof(Element) * Count);
    auto& type = TypeData<T>;
    type.Kind = TypeKind::List;
    type.Size = sizeof(T);
    type.Element = TypePointer<Element>;
    type.Life = &Life<T>;
    type.List = &FixedListOps<Element, Count>;
}

const ListOps CurveKeys{
    nullptr,
    [](const void* curve, std::size_t& count) -> void* {
        count = 1;
        return const_cast<std::vector<CurveKey>*>(&static_cast<const Curve*>(curve)->Keys);
    },
};

void DescribeCurve()
{
    DescribeList<CurveKey, float, 4>();
    auto& type = TypeData<Curve>;
    type.Kind = TypeKind::Wrapper;
    type.Size = sizeof(Curve);
    type.Element = TypePointer<std::vector<CurveKey>>;
    type.Life = &Life<Curve>;
    type.List = &CurveKeys;
}

// Colours are lists of four numbers that can also be read from a text.
const TextOps ColorText{
    nullptr,
    [](void* value, std::string_view text) {
        auto color = Color::TryParse(text);
        if (color)
            *static_cast<Color*>(value) = *color;
        return color.has_value();
    },
    "a colour as #rrggbbaa",
};

// The text form of a value: Write gives it, Read answers none for a wrong one.
template <class T, std::string (*Write)(const T&), std::optional<T> (*Read)(std::string_view)>
void DescribeText(const char* expected)
{
    static TextOps ops{
        [](const void* value) { return Write(*static_cast<const T*>(value)); },
        [](void* value, std::string_view text) {
            auto read = Read(text);
            if (read)
                *static_cast<T*>(value) = *read;
            return read.has_value();
        },
    };
    ops.Expected = expected;
    static_assert(std::is_trivially_copyable_v<T>);
    auto& type = TypeData<T>;
    type.Kind = TypeKind::Value;
    type.Size = sizeof(T);
    type.Life = &Life<T>;
    type.Text = &ops;
}

std::string WriteGuid(const Guid& guid) { return guid.ToString(); }

std::string WriteSpan(const TimeSpan& span) { return span.ToString(); }

// Files give universal time. Fractions of a second are written only where there are some.
constexpr std::string_view seconds = "yyyy-MM-ddTHH:mm:ss";
constexpr std::string_view fractions = "yyyy-MM-ddTHH:mm:ss.fffffff";

std::string WriteDate(const DateTime& date)
{
    auto universal = date.Kind() == TimeKind::Local ? date.ToUtc() : date;
    const bool isWhole = universal.Ticks() % TimeSpan::TicksPerSecond == 0;
    return universal.ToText(isWhole ? seconds : fractions) + "Z";
}

std::optional<DateTimeOffset> ReadOffsetDate(std::string_view text)
{
    for (auto layout : {seconds, fractions})
        if (auto date = DateTimeOffset::TryParse(text, std::string(layout) + "K"))
            return date;
    return {};
}

std::optional<DateTime> ReadDate(std::string_view text)
{
    if (auto date = ReadOffsetDate(text))
        return date->Utc();
    return {};
}

std::string WriteOffsetDate(const DateTimeOffset& date)
{
    const bool isWhole = date.Reading().Ticks() % TimeSpan::TicksPerSecond == 0;
    return date.ToText(std::string(isWhole ? seconds : fractions) + "K");
}

std::string WriteClassName(const void* value)
{
    auto* info = *static_cast<const ClassInfo* const*>(value);
    return info ? NameInFiles(*info) : "";
}

bool ReadClassName(void* value, std::string_view text)
{
    auto* info = text.empty() ? nullptr : Types().Find(text);
    if (!info && !text.empty())
        return false;
    *static_cast<const ClassInfo**>(value) = info;
    return true;
}

}

const TextOps ClassNameText{&WriteClassName, &ReadClassName, "a class name"};

void DescribeBuiltInValues()
{
    DescribeList<Vector2, float, 2>();
    DescribeList<Vector3, float, 3>();
    DescribeList<Vector4, float, 4>();
    DescribeList<Quaternion, float, 4>();
    DescribeList<Matrix4, Vector4, 4>();
    DescribeList<Rect, float, 4>();
    DescribeList<Color, float, 4>();
    TypeData<Color>.Text = &ColorText;
    DescribeCurve();

    DescribeText<Guid, WriteGuid, Guid::TryParse>("a GUID");
    DescribeText<DateTime, WriteDate, ReadDate>("a date as 2024-05-01T10:00:00Z");
    DescribeText<DateTimeOffset, WriteOffsetDate, ReadOffsetDate>("a date as 2024-05-01T10:00:00+03:00");
    DescribeText<TimeSpan, WriteSpan, TimeSpan::TryParse>("a time as 18:30:00");
}

}
