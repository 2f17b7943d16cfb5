/*
 * Finds the parts of a blend that surround a point and the shares they get. Parts are offered to
 * Neighbours with their distances, measured along x for a line and as angles about (0, 0) for a
 * plane, and the nearest on either side share by closeness. The plane then sets the point's length
 * against theirs for the middle's share and the pace.
 */
#include "engine/animation/blend_shares.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Lib::Engine
{

namespace
{

using Shares = std::array<BlendShare, 3>;

// Below the slowest pace the steps get shorter instead.
constexpr float slowestPace = 0.5f;
constexpr float fastestPace = 2.5f;
constexpr float fullTurn = 2 * std::numbers::pi_v<float>;

// The nearest parts on both sides of a place. Where one side has none, the other has it all.
struct Neighbours
{
    const MotionPart* Below = nullptr;
    const MotionPart* Above = nullptr;
    float ToBelow = HUGE_VALF;
    float ToAbove = HUGE_VALF;

    void Offer(const MotionPart& part, float distanceBelow, float distanceAbove)
    {
        if (distanceBelow >= 0 && distanceBelow < ToBelow)
            Below = &part, ToBelow = distanceBelow;
        if (distanceAbove > 0 && distanceAbove < ToAbove)
            Above = &part, ToAbove = distanceAbove;
    }

    Shares Share() const
    {
        // A lone part in a plane is nearest on both sides, and must not fill two entries.
        if (!Below || !Above || Below == Above)
            return {{{Below ? Below : Above, 1}}};
        const float above = ToBelow / (ToBelow + ToAbove);
        return {{{Below, 1 - above}, {Above, above}}};
    }
};

Shares AlongLine(const AnimatorMotion& blend, float at)
{
    Neighbours neighbours;
    for (auto& part : blend.Parts)
        neighbours.Offer(part, at - part.At.x, part.At.x - at);
    return neighbours.Share();
}

Shares InPlane(const AnimatorMotion& blend, Vector2 at)
{
    const auto middle = std::ranges::find(blend.Parts, Vector2(0), &MotionPart::At);
    const bool hasMiddle = middle != blend.Parts.end();
    if (hasMiddle && (at == Vector2(0) || blend.Parts.size() == 1))
        return {{{&*middle, 1}}};

    Neighbours neighbours;
    for (auto& part : blend.Parts)
        if (part.At != Vector2(0))
        {
            // The signed angle from the part to the point. A part 90 degrees below is also 270
            // above, so each is offered on both sides.
            const float angle = std::atan2(part.At.x * at.y - part.At.y * at.x, glm::dot(part.At, at));
            neighbours.Offer(part, angle >= 0 ? angle : fullTurn + angle, angle >= 0 ? fullTurn - angle : -angle);
        }

    auto shares = neighbours.Share();
    Vector2 blended(0);
    float radius = 0;
    for (auto& [part, share, pace] : shares)
        if (part)
            blended += part->At * share, radius += glm::length(part->At) * share;
    if (radius == 0)
        return shares;

    // steps in two directions make a shorter one between them
    const float reach = glm::length(at) / (blend.IsPaced ? std::max(glm::length(blended), radius / 2) : radius);
    // Paced, with a reach of 0.25, outer is 0.25 / 0.5 = 0.5 and the pace stays at 0.5; unpaced,
    // outer is 0.25. The middle gets the rest.
    const float outer = hasMiddle ? std::min(blend.IsPaced ? reach / slowestPace : reach, 1.0f) : 1;
    for (auto& [part, share, pace] : shares)
        share *= outer, pace = blend.IsPaced ? std::clamp(reach, slowestPace, fastestPace) : 1;
    // Share fills two entries at most, so the last is free. Set after the loop, it keeps a pace of
    // 1.
    if (hasMiddle)
        shares.back() = {&*middle, 1 - outer};
    return shares;
}

}

Shares SharesOfBlend(const AnimatorMotion& blend, Vector2 at)
{
    return blend.Y < 0 ? AlongLine(blend, at.x) : InPlane(blend, at);
}

}
