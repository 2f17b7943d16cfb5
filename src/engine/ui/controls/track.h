#pragma once

#include "engine/scene/rect_transform.h"

namespace Lib::Engine
{

enum class TrackDirection
{
    LeftToRight,
    RightToLeft,
    BottomToTop,
    TopToBottom
};

void Describe(EnumBuilder<TrackDirection>& values);

// The rectangle in which a part of a slider or scrollbar moves: the part's parent. Places on it run from 0 to 1, in the
// control's direction.
namespace Track
{

// Not cut to the track's ends. The part needs a parent rectangle; on one without length all is 0.
float PlaceOf(const Vector2& pixel, const RectTransform& part, TrackDirection direction);

// Hangs the part between two places. Across the track it stays as it is.
void Span(RectTransform& part, float from, float to, TrackDirection direction);

// the pixel lies on the part
bool Touches(const Vector2& pixel, const RectTransform& part);

}

}
