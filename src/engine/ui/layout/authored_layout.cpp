/*
 * Turns the fit and grow values of an authored rectangle into layout components on its node.
 * InstallAuthoredLayout must run before such rectangles are written, as it hands WriteLayout to
 * AuthoredRect.
 */
#include "engine/ui/layout/authored_layout.h"

#include "engine/scene/authored_rect.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/layout/fitters.h"
#include "engine/ui/layout/layout_element.h"
#include "engine/ui/layout/line_layout_group.h"

namespace Lib::Engine
{

template <class T>
static T& Need(SceneNode& node)
{
    // Reuses a component that is already there, so its other settings stay.
    auto found = node.FindComponent<T>();
    return found ? *found : static_cast<T&>(node.PutComponent(TypeOf<T>()));
}

static void WriteLayout(SceneNode& node, RectAxes fitted, std::optional<float> grow)
{
    if (fitted != RectAxes::None)
        Need<ContentSizeFitter>(node).SetAxes(fitted);
    if (!grow)
        return;

    // The root of a template doesn't know its group yet.
    auto line = node.Parent() ? node.Parent()->FindComponent<LineLayoutGroup>() : nullptr;
    // Grow counts along the parent's line only; without a known line it is set on both axes.
    for (auto axis : EachAxis)
        if (!line || line->Direction() == axis)
            Need<LayoutElement>(node).SetFlexible(axis, *grow);
}

void InstallAuthoredLayout() { AuthoredRect::SetLayoutWriter(WriteLayout); }

}
