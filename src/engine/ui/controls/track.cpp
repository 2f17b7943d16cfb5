/*
 * Converts between pixels and parts of 0..1 along a track, which is the parent rectangle of the
 * part that moves. PlaceOf reads a place and Span writes one as anchors; both turn reversed
 * directions round, so callers count from the track's start.
 */
#include "engine/ui/controls/track.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

static RectAxis AxisOf(TrackDirection direction)
{
    const bool isHorizontal = direction == TrackDirection::LeftToRight || direction == TrackDirection::RightToLeft;
    return isHorizontal ? RectAxis::Horizontal : RectAxis::Vertical;
}

static bool IsReversed(TrackDirection direction)
{
    return direction == TrackDirection::RightToLeft || direction == TrackDirection::TopToBottom;
}

// from (0, 0) at the bottom left to (1, 1)
static Vector2 PartsOf(const Vector2& pixel, const RectTransform& rect)
{
    // Adding the pivot moves the origin to the corner: 50 to the right of a pivot of 0.5 in a
    // width of 200 is 0.25 + 0.5 = 0.75.
    return rect.PointInRect(pixel) / rect.Size() + rect.Pivot();
}

float Track::PlaceOf(const Vector2& pixel, const RectTransform& part, TrackDirection direction)
{
    auto* track = part.ParentRect();
    const float place = track ? Along(PartsOf(pixel, *track), AxisOf(direction)) : 0;
    // A track without a size divides by zero. Finite places aren't cut, so a finger beyond the
    // ends gives less than 0 or more than 1.
    if (!std::isfinite(place))
        return 0;
    return IsReversed(direction) ? 1 - place : place;
}

void Track::Span(RectTransform& part, float from, float to, TrackDirection direction)
{
    auto min = part.AnchorMin();
    auto max = part.AnchorMax();
    // Reversed, 0.2 to 0.5 becomes 0.5 to 0.8: the ends swap so that min stays below max. The
    // other axis keeps its anchors.
    Along(min, AxisOf(direction)) = IsReversed(direction) ? 1 - to : from;
    Along(max, AxisOf(direction)) = IsReversed(direction) ? 1 - from : to;
    part.SetAnchors(min, max);
}

bool Track::Touches(const Vector2& pixel, const RectTransform& part)
{
    const auto parts = PartsOf(pixel, part);
    // A part without a size gives infinity or NaN, which fails these tests.
    return parts.x >= 0 && parts.x <= 1 && parts.y >= 0 && parts.y <= 1;
}

void Describe(EnumBuilder<TrackDirection>& values)
{
    values.Define({VALUE(LeftToRight), VALUE(RightToLeft), VALUE(BottomToTop), VALUE(TopToBottom)});
}

}
