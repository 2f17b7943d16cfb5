#include "engine_support/timing/glidex_extension.h"

#include <algorithm>
#include <memory>

namespace Lib::Engine
{

Tween GlidexExtension::CreateRegularTween(Transform& target, const Vector3& endValue, TweenAxis axisConstraint,
                                          float duration, bool snapping)
{
    return TweenTo(target, &Transform::Position, &Transform::SetPosition, endValue, duration,
                   {axisConstraint, snapping})
        .SetEase(Ease::Linear);
}

Sequence GlidexExtension::DOJump(Transform& target, const Vector3& endValue, float jumpPower, int numJumps,
                                 float duration, TweenAxis jumpAxis, bool snapping)
{
    using enum TweenAxis;
    if (jumpAxis != X && jumpAxis != Z)
        jumpAxis = Y;
    const auto carrier = jumpAxis == X ? Y : X;
    const auto otherCarrier = jumpAxis == Z ? Y : Z;
    const int axis = jumpAxis == X ? 0 : jumpAxis == Y ? 1 : 2;
    const int halves = 2 * std::max(numJumps, 1);

    auto sequence = MakeSequence()
                        .Append(CreateRegularTween(target, endValue, carrier, duration, snapping))
                        .Join(CreateRegularTween(target, endValue, otherCarrier, duration, snapping));

    auto jump = TweenTo(target, &Transform::Position, &Transform::SetPosition, Vector3(jumpPower),
                        duration / static_cast<float>(halves), {jumpAxis, snapping})
                    .SetEase(Ease::OutQuad)
                    .SetRelative()
                    .SetLoops(halves, TweenLoops::BackAndForth);

    // The arcs end where they began, so the way to the end on their own axis is added to them.
    auto start = std::make_shared<float>(0);
    auto& events = jump.Events();
    events.Play.Add([start, axis, place = Ref<Transform>(&target)] { *start = place->Position()[axis]; });
    // weak, because both own this callback
    events.Update.Add([start, axis, end = endValue[axis], place = Ref<Transform>(&target),
                       arcs = std::weak_ptr(jump.Shared()), whole = std::weak_ptr(sequence.Shared())] {
        auto offset = Tween(whole.lock()).IsRelative() ? end : end - *start;
        auto position = place->Position();
        position[axis] +=
            EasedValue(0, offset, static_cast<float>(Tween(arcs.lock()).ElapsedFraction()), Ease::OutQuad);
        place->SetPosition(position);
    });
    return sequence.Join(jump).SetTarget(&target).SetEase(DefaultEase);
}

}
