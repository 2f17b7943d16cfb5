/*
 * Reads a rectangle written as distances from edges and turns it into anchors, pivot, size and
 * position. Read merges each axis into what is already there and keeps the result only if it fixes
 * the axis in exactly one way. ApplyTo relies on that and checks nothing again. What concerns
 * layouts goes separately through a writer that is set from outside.
 */
#include "engine/scene/authored_rect.h"

#include "engine/assets/value_reader.h"
#include "engine/base/format.h"
#include "engine/base/nearest_names.h"
#include "engine/scene/rect_transform.h"

#include <algorithm>

namespace Lib::Engine
{

namespace
{

struct SpanKeys
{
    const char *Low, *High, *Size, *Offset;
};

// Indexed by the value of RectAxis, as _spans is, so the order must match that enum.
constexpr SpanKeys keysOfAxes[] = {{"left", "right", "w", "x"}, {"bottom", "top", "h", "y"}};

// While none is set, "fit" and "grow" have no effect on layouts.
AuthoredRect::LayoutWriter layoutWriter = nullptr;

// False when the object doesn't have the member, or it cannot be read. Null empties the value.
template <class T>
bool ReadKey(std::optional<T>& value, const JsonValue& object, const char* key, const FilePlace& place,
             const AuthoredRect::Reporter& report)
{
    auto* json = object.Find(key);
    const FilePlace keyPlace(place, key);
    ValueReader reader([&](const ContentFault& fault) { report(keyPlace, fault.Expected, fault.Found); });
    return json && reader.Read(&value, *TypePointer<std::optional<T>>, *json, keyPlace);
}

}

void AuthoredRect::Read(const JsonValue& json, const FilePlace& place, const Reporter& report)
{
    if (!json.AsObject())
        return report(place, "an object", json.ShortText());

    static const std::vector<std::string> keys{"left", "right", "w",     "x",    "bottom", "top",
                                               "h",    "y",     "inset", "grow", "pivot"};
    for (auto& member : *json.AsObject())
        if (std::ranges::count(keys, member.Name) == 0)
            report({place, member.Name}, "a member of rectangles", QuotedWithNearest(member.Name, keys));

    for (auto axis : EachAxis)
        ReadSpan(axis, json, place, report);
    ReadKey(_grow, json, "grow", place, report);
    ReadKey(_pivot, json, "pivot", place, report);
}

void AuthoredRect::ReadSpan(RectAxis axis, const JsonValue& json, const FilePlace& place, const Reporter& report)
{
    const auto& keys = keysOfAxes[std::to_underlying(axis)];
    // A copy, stored again only when the whole axis turns out clear.
    auto span = _spans[std::to_underlying(axis)];
    auto read = [&](std::optional<float>& value, const char* key) { return ReadKey(value, json, key, place, report); };

    // An edge's own key goes before "inset": with "inset" 10 and "left" 4, left is 4 and right is
    // 10. ReadKey is also true for null, so the value is tested too, and an emptied edge doesn't
    // count as given.
    const bool givesLow = read(span.Low, json.Find(keys.Low) ? keys.Low : "inset") && span.Low;
    const bool givesHigh = read(span.High, json.Find(keys.High) ? keys.High : "inset") && span.High;
    // A new edge takes the place of a template's offset. This stands before the offset is read, so
    // that an edge and an offset in the same object still collide.
    if (givesLow || givesHigh)
        span.Offset.reset();
    // Only two edges from this object drop the template's size. One edge here that meets another
    // from the template leaves the size, and the axis is then reported.
    if (givesLow && givesHigh)
        span = {.Low = span.Low, .High = span.High, .Size = {}, .Offset = {}};
    read(span.Offset, keys.Offset);

    if (auto* size = json.Find(keys.Size))
    {
        // Compared first, as the text would be a fault to the number reader. The size of 0 makes
        // the axis count as sized in the checks below and in ApplyTo.
        span.Fits = *size == JsonValue("fit");
        if (span.Fits)
            span.Size = 0;
        else
            read(span.Size, keys.Size);
    }

    const int edges = span.Low.has_value() + span.High.has_value();
    // With a size, at most one edge or the offset may say where it lies. Without one, both edges
    // or neither must be there, and an offset has nothing to move. So "left" alone is refused, and
    // "left" with "w" is fine.
    const bool isClear = span.Size ? edges + span.Offset.has_value() <= 1 : edges != 1 && !span.Offset;
    if (isClear)
    {
        _spans[std::to_underlying(axis)] = span;
        return;
    }

    // Lists the merged values, so a key from the template can appear in the report.
    std::string given;
    for (auto [value, key] :
         {std::pair{span.Low, keys.Low}, {span.High, keys.High}, {span.Size, keys.Size}, {span.Offset, keys.Offset}})
        if (value)
            given += (given.empty() ? "" : ", ") + std::string(key);
    report(
        place,
        Format("{0} and {1}, or {2} with at most one of {0}, {1} and {3}", keys.Low, keys.High, keys.Size, keys.Offset),
        given);
}

void AuthoredRect::ApplyTo(RectTransform& rect) const
{
    Vector2 min, max, pivot, position, delta;
    for (auto axis : EachAxis)
    {
        auto& span = _spans[std::to_underlying(axis)];
        const float low = span.Low.value_or(0), high = span.High.value_or(0);
        // A sized axis turns about the edge it hangs on, or about its middle. Its two anchors meet
        // at that same point, while a stretched axis has them at 0 and 1.
        const float usualPivot = !span.Size ? 0.5f : span.Low ? 0 : span.High ? 1 : 0.5f;
        Along(min, axis) = span.Size ? usualPivot : 0;
        Along(max, axis) = span.Size ? usualPivot : 1;
        // The size is relative to the anchors: left 10 and right 20 stretch to -30, that is 30
        // less than the parent.
        Along(delta, axis) = span.Size.value_or(-low - high);
        Along(pivot, axis) = _pivot ? Along(*_pivot, axis) : usualPivot;

        const float usualPosition = span.Size ? low - high + span.Offset.value_or(0) : (low - high) / 2;
        // Moves the position along with a pivot that isn't the usual one, so the rectangle stays
        // put. Left 10 and width 100 give 10 at pivot 0, and 10 + 0.5 * 100 = 60 at pivot 0.5.
        Along(position, axis) = usualPosition + (Along(pivot, axis) - usualPivot) * Along(delta, axis);
    }
    rect.SetAnchors(min, max);
    rect.SetPivot(pivot);
    rect.SetSizeDelta(delta);
    rect.SetAnchoredPosition(position);
    rect.SetOwnSize(AxesWhere([](const Span& span) { return span.Size && !span.Fits; }));
    // One axis with an edge or an offset, even of 0, takes the whole rectangle out of layouts.
    rect.SetIgnoresLayout(AxesWhere([](const Span& span) { return span.Low || span.High || span.Offset; }) !=
                          RectAxes::None);
}

RectAxes AuthoredRect::AxesWhere(bool (*holds)(const Span&)) const
{
    auto axes = RectAxes::None;
    for (auto axis : EachAxis)
        if (holds(_spans[std::to_underlying(axis)]))
            axes = axes | Only(axis);
    return axes;
}

void AuthoredRect::SetLayoutWriter(LayoutWriter writer) { layoutWriter = writer; }

void AuthoredRect::ApplyLayoutTo(SceneNode& node) const
{
    const auto fitted = AxesWhere([](const Span& span) { return span.Fits; });
    if (layoutWriter && (fitted != RectAxes::None || _grow))
        layoutWriter(node, fitted, _grow);
}

}
