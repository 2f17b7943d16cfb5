/*
 * Sets the size of a warning area to the point between its smallest and largest that the
 * preparation has reached. Each result comes from `min` and `max` alone, not from the previous
 * size, so repeated or skipped calls add up no error.
 */
#include "config/battle_rules/casting_spoiler.h"

#include "core/struct/ranges.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Struct::FloatRange;

void CastingSpoilerCircle::LerpValues(const CastingSpoilerCircle& min, const CastingSpoilerCircle& max,
                                      float preparation)
{
    // From radius 1 to 5, a preparation of 0.25 gives 2.
    Radius = FloatRange(min.Radius, max.Radius).Lerp(preparation);
}

void CastingSpoilerBox::LerpValues(const CastingSpoilerBox& min, const CastingSpoilerBox& max, float preparation)
{
    Height = FloatRange(min.Height, max.Height).Lerp(preparation);
    Width = FloatRange(min.Width, max.Width).Lerp(preparation);
}

void CastingSpoilerRingSegment::LerpValues(const CastingSpoilerRingSegment& min, const CastingSpoilerRingSegment& max,
                                           float preparation)
{
    // The radii move separately, yet if the inner is no larger than the outer at both ends, that
    // holds at each step between.
    MaxRadius = FloatRange(min.MaxRadius, max.MaxRadius).Lerp(preparation);
    MinRadius = FloatRange(min.MinRadius, max.MinRadius).Lerp(preparation);
    Angle = FloatRange(min.Angle, max.Angle).Lerp(preparation);
}

}
