/*
 * Samples a track at a given time and describes clips for loading. At finds the two keys around
 * the time, then holds, mixes or curves between them by the track's blend. Rotations are
 * quaternions in a Vector4 and need their own path to keep length 1.
 */
#include "engine/animation/animation_clip.h"

#include "engine/describe/type_builder.h"

#include <glm/gtc/quaternion.hpp>

#include <algorithm>

namespace Lib::Engine
{

// Quaternion's constructor takes w first, while the vectors hold it last.
static Vector4 AlongArc(Vector4 from, Vector4 to, float share)
{
    const Quaternion between =
        glm::slerp(Quaternion(from.w, from.x, from.y, from.z), Quaternion(to.w, to.x, to.y, to.z), share);
    return {between.x, between.y, between.z, between.w};
}

Vector4 ClipTrack::At(float seconds) const
{
    const std::size_t count = std::min(Times.size(), Values.size());
    if (count == 0)
        return Vector4(0);
    // The first key later than the time. The key before it is at or before the time, so the span
    // below is above 0 even where two keys share a time.
    const std::size_t next = std::upper_bound(Times.begin(), Times.begin() + count, seconds) - Times.begin();
    if (next == 0 || next == count || Blend == KeyBlend::Step)
        return Values[next == 0 ? 0 : next - 1];

    const std::size_t key = next - 1;
    const float span = Times[next] - Times[key], t = (seconds - Times[key]) / span;
    // A curve without a slope for each key is played as linear.
    if (Blend == KeyBlend::Linear || SlopesBefore.size() < count)
        return Kind == TrackKind::Rotation ? AlongArc(Values[key], Values[next], t)
                                           : glm::mix(Values[key], Values[next], t);

    const Vector4 leaving = (SlopesAfter.size() < count ? SlopesBefore : SlopesAfter)[key];
    // A cubic that meets both values and slopes. From 0 to 1 with zero slopes, t = 0.25 gives
    // 0.0625 * 2.5 = 0.15625.
    const Vector4 value = glm::mix(Values[key], Values[next], t * t * (3 - 2 * t)) +
                          span * t * (1 - t) * (leaving * (1 - t) - SlopesBefore[next] * t);
    // Mixing the four numbers separately loses length 1, and a zero vector can't be normalized.
    return Kind == TrackKind::Rotation && value != Vector4(0) ? glm::normalize(value) : value;
}

void Describe(EnumBuilder<TrackKind>& values)
{
    values.Define({VALUE(Move), VALUE(Turn), VALUE(Rotation), VALUE(Size), VALUE(Member)});
}

void Describe(EnumBuilder<KeyBlend>& values) { values.Define({VALUE(Step), VALUE(Linear), VALUE(Curve)}); }

void ClipTrack::Describe(TypeBuilder<ClipTrack>& type)
{
    type.Define({FIELD(Target), FIELD(Kind), FIELD(Blend), FIELD(Times), FIELD(Values), FIELD(SlopesBefore),
                 FIELD(SlopesAfter)});
}

void ClipEvent::Describe(TypeBuilder<ClipEvent>& type)
{
    type.Define({FIELD(Time), FIELD(Operation), FIELD(Argument), FIELD(Number)});
}

void AnimationClip::Describe(TypeBuilder<AnimationClip>& type)
{
    type.Define<Asset>({FIELD(Length), FIELD(Loops), FIELD(Tracks), FIELD(Events)});
}

}
