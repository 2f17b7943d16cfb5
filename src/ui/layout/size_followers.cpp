/*
 * Derives sizes, positions, spacing and font sizes from rectangles, and does so again when a
 * rectangle is resized. RelativeSizeAndPosition, FlexibleLayoutGroup and GlyphweaveFontAutoSize
 * write their results directly. AspectRatioToLayoutElement instead answers the layout's questions
 * through Measure and marks the axis whose answer has changed.
 */
#include "ui/layout/size_followers.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/layout/fitters.h"
#include "engine/ui/layout/line_layout_group.h"
#include "engine/ui/text_label.h"

namespace Lib::Engine::UI
{

// A switch to a mode that covers less leaves the values written earlier in place.
void RelativeSizeAndPosition::SetMode(ModeEnum mode)
{
    _mode = mode;
    SetDirty();
}

void RelativeSizeAndPosition::SetRelativePosition(const Vector2& position)
{
    _relativePosition = position;
    SetDirty();
}

void RelativeSizeAndPosition::SetRelativeSize(const Vector2& size)
{
    _relativeSize = size;
    SetDirty();
}

void RelativeSizeAndPosition::SetDirty()
{
    // Changes made while it is off are kept in the fields and applied by OnEnabled.
    if (!IsOn())
        return;
    auto& rect = RectOf(*this);
    // Without a parent rectangle the size counts as zero, so position and size delta become zero
    // too.
    const auto parentSize = rect.ParentRect() ? rect.ParentRect()->Size() : Vector2(0);
    if (_mode == ModeEnum::Position || _mode == ModeEnum::PositionAndSize)
        rect.SetAnchoredPosition(parentSize * _relativePosition);
    // The delta is what is added to the span of the anchors: 0.8 of a parent 500 wide gives -100,
    // and so a width of 400.
    if (_mode == ModeEnum::Size || _mode == ModeEnum::PositionAndSize)
        rect.SetSizeDelta(parentSize * (_relativeSize - 1.0f));
}

void Describe(EnumBuilder<RelativeSizeAndPosition::ModeEnum>& values)
{
    values.Define({VALUE(None), VALUE(Position), VALUE(Size), VALUE(PositionAndSize)});
}

void RelativeSizeAndPosition::Describe(TypeBuilder<RelativeSizeAndPosition>& type)
{
    type.Define<SceneBehaviour>({FIELD(_mode), FIELD(_relativePosition), FIELD(_relativeSize)});
    type.Needs<RectTransform>();
    type.OnePerNode();
}

// Compares the number of children in each update, so that added or removed children are fitted
// without a resize.
void FlexibleLayoutGroup::OnUpdate()
{
    if (Node().ChildCount() != _lastChildCount)
        UpdateRect();
}

void FlexibleLayoutGroup::UpdateRect()
{
    _lastChildCount = Node().ChildCount();
    // The node must hold a LineLayoutGroup, which gives the direction and padding and receives the
    // spacing.
    auto& group = *Node().FindComponent<LineLayoutGroup>();
    const auto axis = group.Direction();
    const auto count = static_cast<float>(_lastChildCount);
    const float room = Along(RectOf(*this).Size(), axis) - group.Padding().Sum(axis);
    // There is one gap fewer than children. With the default ranges three children span 160 to
    // 320; a room of 240 gives a part of 0.5, so sizes of 75 and gaps of 7.5, which add up to 240.
    const float shortest = _sizeRange.Min * count + _spacingRange.Min * (count - 1);
    const float longest = _sizeRange.Max * count + _spacingRange.Max * (count - 1);
    // Ranges without any width would divide by zero; they use their minimum.
    const float part = longest != shortest ? (room - shortest) / (longest - shortest) : 0;

    group.SetSpacing(_spacingRange.Lerp(part));
    for (int child = 0; child < Node().ChildCount(); ++child)
        if (auto* rect = FindRect(Node().Child(child)))
            rect->SetSize(axis, _sizeRange.Lerp(part));
}

void FlexibleLayoutGroup::Describe(TypeBuilder<FlexibleLayoutGroup>& type)
{
    type.Define<SceneBehaviour>({FIELD(_sizeRange), FIELD(_spacingRange)});
    type.Needs<RectTransform>();
    type.OnePerNode();
}

static AspectMode ModeThatSets(RectAxis axis)
{
    return axis == RectAxis::Horizontal ? AspectMode::WidthFromHeight : AspectMode::HeightFromWidth;
}

LayoutSizes AspectRatioToLayoutElement::Measure(RectAxis axis)
{
    auto& fitter = *Node().FindComponent<AspectRatioFitter>();
    // Answers just for the axis that the fitter derives, and not for a ratio that cannot be
    // divided by.
    if (fitter.Mode() != ModeThatSets(axis) || fitter.AspectRatio() <= 0)
        return {};
    const auto& size = RectOf(*this).Size();
    // With a ratio of 1.5, a height of 100 gives a width of 150, and a width of 300 gives a height
    // of 200. A multiplier of 1.2 makes the preferred size of that width 180.
    const float min = axis == RectAxis::Horizontal ? size.y * fitter.AspectRatio() : size.x / fitter.AspectRatio();
    return {min, min * Along(_preferredSizeMult, axis)};
}

void AspectRatioToLayoutElement::OnResized(RectAxes axes)
{
    // The derived side depends on the other one, so a change of height marks the width when the
    // fitter sets the width, and the reverse.
    for (auto axis : EachAxis)
        if (Has(axes, Other(axis)) && Node().FindComponent<AspectRatioFitter>()->Mode() == ModeThatSets(axis))
            Layout::Mark(*this, Only(axis));
}

void AspectRatioToLayoutElement::Describe(TypeBuilder<AspectRatioToLayoutElement>& type)
{
    type.Define<SceneBehaviour>({FIELD(_layoutPriority), FIELD(_preferredSizeMult)});
    // Measure and OnResized dereference the fitter without a check, so the node must have one.
    type.Needs<RectTransform, AspectRatioFitter>();
    type.OnePerNode();
}

void GlyphweaveFontAutoSize::Apply()
{
    const auto& size = RectOf(*this).Size();
    auto& label = *Node().FindComponent<TextLabel>();
    // The label's own sizing is turned off so that it does not compete with the size set here.
    label.SetAutoSize(false);
    // With the defaults, a width of 80 gives 40, while widths of 20 and 200 give 10 and 100 and
    // are held at 18 and 50.
    label.SetFontSize(_fontSizeRange.Clamp((_dimension == Dimension::Width ? size.x : size.y) * _sizeMult));
}

void Describe(EnumBuilder<GlyphweaveFontAutoSize::Dimension>& values) { values.Define({VALUE(Width), VALUE(Height)}); }

void GlyphweaveFontAutoSize::Describe(TypeBuilder<GlyphweaveFontAutoSize>& type)
{
    type.Define<SceneBehaviour>({FIELD(_dimension), FIELD(_sizeMult), FIELD(_fontSizeRange)});
    type.Needs<RectTransform, TextLabel>();
    type.OnePerNode();
}

}
