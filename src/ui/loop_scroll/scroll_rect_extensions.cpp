/*
 * Turns the gap between a target's centre and the view's centre into a normalized scroll position.
 * All measuring is done in the viewport's own space, and nothing moves until ScrollToCenter sets
 * the result.
 */
#include "ui/loop_scroll/scroll_rect_extensions.h"

#include "engine/base/rect_math.h"
#include "ui/effects/rect_transform_extension.h"

namespace Lib::Engine::UI
{

float ScrollRectExtensions::NormalizeScrollDistance(const ScrollView& view, RectAxis axis, float distance)
{
    auto& viewport = view.Viewport();
    const auto content =
        view.Content() ? RectTransformExtension::TransformBoundsTo(*view.Content(), viewport) : Bounds();
    const float hidden = Along(Vector2(content.Extents) * 2.0f - viewport.Size(), axis);
    // With content 500 and view 300, 200 units are hidden, so a distance of 50 gives 0.25. The
    // threshold avoids dividing by almost nothing.
    return std::abs(hidden) > 0.01f ? distance / hidden : 0;
}

float ScrollRectExtensions::GetScrollToCenterNormalizedPosition(const ScrollView& view, const RectTransform& target,
                                                                RectAxis axis)
{
    auto& viewport = view.Viewport();
    const auto bounds = RectTransformExtension::TransformBoundsTo(target, viewport);
    // Half of what the target exceeds the view by. View 100 around 0, target 160 around 200:
    // overlap 30, distance -170, so the left edges meet at -50.
    const float overlap = std::max(Along(Vector2(bounds.Extents) - viewport.Size() / 2.0f, axis), 0.0f);
    const float distance = Along(CenterOf(viewport.LocalRect()) - Vector2(bounds.Center), axis) +
                           (axis == RectAxis::Horizontal ? overlap : -overlap);
    // Clamped, since a target near an end can't reach the middle.
    return std::clamp(view.NormalizedPosition(axis) - NormalizeScrollDistance(view, axis, distance), 0.0f, 1.0f);
}

float ScrollRectExtensions::GetScrollToCenterNormalized(Ref<ScrollView> view, const RectTransform& target,
                                                        RectAxis axis)
{
    return view ? GetScrollToCenterNormalizedPosition(*view, target, axis) : 0;
}

void ScrollRectExtensions::ScrollToCenter(ScrollView& view, const RectTransform& target, RectAxis axis)
{
    view.SetNormalizedPosition(axis, GetScrollToCenterNormalizedPosition(view, target, axis));
}

}
