/*
 * Sets a rectangle's size from its content or from a fixed proportion. Changed settings and sizes
 * mark the layout, which later calls Arrange for an axis. ContentSizeFitter takes the preferred
 * size; AspectRatioFitter derives one side from the other or both from the parent.
 */
#include "engine/ui/layout/fitters.h"

#include "engine/describe/type_builder.h"
#include "engine/ui/canvas/enabled_parts.h"
#include "engine/ui/layout/layout_group.h"

namespace Lib::Engine
{

void ContentSizeFitter::SetAxes(RectAxes axes)
{
    if (std::exchange(_axes, axes) != axes)
        MarkLayout();
}

bool ContentSizeFitter::Fits(const RectTransform& rect, RectAxis axis)
{
    auto* fitter = FindEnabled<ContentSizeFitter>(rect.Node());
    return fitter && Has(fitter->_axes, axis);
}

void ContentSizeFitter::Arrange(RectAxis axis)
{
    auto& rect = RectOf(*this);
    // Inside a layout group the group sets the size, and two writers would work against each
    // other.
    if (!Has(_axes, axis) || LayoutGroup::Of(rect))
        return;
    auto* parent = FillsParent ? rect.ParentRect() : nullptr;
    // With FillsParent, a preferred width of 80 in a parent of 100 becomes 100. Without a parent
    // the other bound is 0.
    rect.SetSizeByLayout(axis,
                         std::max(Layout::SizesOf(rect, axis).Preferred, parent ? Along(parent->Size(), axis) : 0));
}

void ContentSizeFitter::Describe(TypeBuilder<ContentSizeFitter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_axes, .Json = "axes"), FIELD(FillsParent, .Json = "fillsParent")});
    type.Needs<RectTransform>();
    type.OnePerNode();
    type.AfterLoad<&ContentSizeFitter::MarkLayout>();
}

void AspectRatioFitter::SetMode(AspectMode mode)
{
    if (std::exchange(_mode, mode) != mode)
        MarkLayout();
}

void AspectRatioFitter::SetAspectRatio(float ratio)
{
    if (std::exchange(_aspectRatio, ratio) != ratio)
        MarkLayout();
}

void AspectRatioFitter::Arrange(RectAxis axis)
{
    // Keeps 0 and NaN away from the divisions below.
    if (!(_aspectRatio > 0))
        return;

    auto& rect = RectOf(*this);
    // Setting the size can come back as OnResized. The flag keeps that from marking the layout
    // again for the fitter's own change.
    _isArranging = true;
    if (_mode == AspectMode::HeightFromWidth && axis == RectAxis::Vertical)
        rect.SetSizeByLayout(axis, rect.Size().x / _aspectRatio);
    else if (_mode == AspectMode::WidthFromHeight && axis == RectAxis::Horizontal)
        rect.SetSizeByLayout(axis, rect.Size().y * _aspectRatio);
    else if (_mode == AspectMode::FitInParent || _mode == AspectMode::CoverParent)
        ArrangeInParent();
    _isArranging = false;
}

// It hangs on all of the parent's corners, so that it hears of the parent's new size.
void AspectRatioFitter::ArrangeInParent()
{
    auto& rect = RectOf(*this);
    auto* parent = rect.ParentRect();
    if (!parent)
        return;

    const auto room = parent->Size();
    // In a room of 200 by 100 with a ratio of 1 the parent is wider. FitInParent then takes the
    // height and gets 100 by 100; CoverParent takes the width and gets 200 by 200.
    const bool isParentWider = room.x > room.y * _aspectRatio;
    const bool takesHeight = isParentWider == (_mode == AspectMode::FitInParent);
    rect.SetAnchors({0, 0}, {1, 1});
    rect.SetAnchoredPosition({0, 0});
    rect.SetSizeByLayout(RectAxis::Horizontal, takesHeight ? room.y * _aspectRatio : room.x);
    rect.SetSizeByLayout(RectAxis::Vertical, takesHeight ? room.y : room.x / _aspectRatio);
}

void AspectRatioFitter::OnResized(RectAxes)
{
    if (!_isArranging)
        MarkLayout();
}

void AspectRatioFitter::MarkLayout()
{
    // Marks the axis on which Arrange has work to do. The two parent modes set both sides in one
    // call, so the horizontal axis is enough for them.
    Layout::MarkInside(*this, _mode == AspectMode::HeightFromWidth ? RectAxes::Vertical : RectAxes::Horizontal);
}

void Describe(EnumBuilder<AspectMode>& values)
{
    values.Define(
        {VALUE(None), VALUE(HeightFromWidth), VALUE(WidthFromHeight), VALUE(FitInParent), VALUE(CoverParent)});
}

void AspectRatioFitter::Describe(TypeBuilder<AspectRatioFitter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_mode, .Json = "mode"), FIELD(_aspectRatio, .Json = "ratio")});
    type.Needs<RectTransform>();
    type.OnePerNode();
    type.AfterLoad<&AspectRatioFitter::MarkLayout>();
}

}
