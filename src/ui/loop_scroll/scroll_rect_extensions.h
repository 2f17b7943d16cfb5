#pragma once

#include "engine/ui/controls/scroll_view.h"

namespace Lib::Engine::UI
{

// Brings a child of a plain scroll view to the middle of its viewport. Of one that is larger, the left or upper end is
// seen.
struct ScrollRectExtensions
{
    // the part of the whole way that so many units are; 0 when the content is exactly as large as the view
    static float NormalizeScrollDistance(const ScrollView& view, RectAxis axis, float distance);

    static float GetScrollToCenterNormalizedPosition(const ScrollView& view, const RectTransform& target,
                                                     RectAxis axis);

    // the same; 0 without a view
    static float GetScrollToCenterNormalized(Ref<ScrollView> view, const RectTransform& target, RectAxis axis);

    static void ScrollToCenter(ScrollView& view, const RectTransform& target, RectAxis axis);
};

}
