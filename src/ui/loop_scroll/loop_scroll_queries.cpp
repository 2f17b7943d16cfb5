// Where things lie.

#include "engine/base/error.h"
#include "engine/base/rect_math.h"
#include "engine/scene/scene_node.h"
#include "ui/loop_scroll/loop_scroll_rect.h"

namespace Lib::Engine::UI::LoopScroll
{

// Goes up through the rectangles instead of through the world: a window that grows from nothing has no way back.
LoopScrollRect::Span LoopScrollRect::SpanOf(const RectTransform& rect, RectAxis axis) const
{
    // Two opposite corners are enough, since only scale and position are applied on the way up.
    // For the viewport itself the loop makes no round, and its own rectangle is the answer.
    auto low = MinOf(rect.LocalRect()), high = MaxOf(rect.LocalRect());
    const auto* viewport = &Viewport();
    for (auto* step = &rect; step && step != viewport; step = step->ParentRect())
        for (auto* corner : {&low, &high})
            *corner = *corner * Vector2(step->LocalScale()) + Vector2(step->LocalPosition());
    // Y grows upwards, but later items lie further down, so the vertical span is negated: corners
    // at -300 and -100 become 100 to 300.
    return axis == RectAxis::Horizontal ? Span{low.x, high.x} : Span{-high.y, -low.y};
}

LoopScrollRect::Span LoopScrollRect::ViewSpan(RectAxis axis) const { return SpanOf(Viewport(), axis); }

// at least as long as the view: widened about its pivot
LoopScrollRect::Span LoopScrollRect::ContentSpan(RectAxis axis) const
{
    const auto span = SpanOf(*_content, axis);
    // With a view of 300 and content of 100, 200 are missing. A pivot at the top puts all of it
    // behind the end, one in the middle puts 100 on either side.
    const float missing = std::max(ViewSpan(axis).Length() - span.Length(), 0.0f);
    const float before = axis == RectAxis::Horizontal ? _content->Pivot().x : 1 - _content->Pivot().y;
    return {span.Start - missing * before, span.End + missing * (1 - before)};
}

// as if all items had cells
LoopScrollRect::Span LoopScrollRect::WholeSpan(RectAxis axis) const
{
    const auto content = ContentSpan(axis);
    // The average line of the window stands for those without cells; the 1 keeps an empty window
    // from dividing by 0. Ten lines of 500 in all make 50 a line, so 50 lines count as 2500.
    // TotalCount must be above 0, which the callers check.
    const float line = content.Length() / static_cast<float>(std::max(LinesOf(_itemTypeEnd - _itemTypeStart), 1));
    const float start = content.Start - line * static_cast<float>(LinesOf(_itemTypeStart));
    return {start, start + line * static_cast<float>(LinesOf(TotalCount))};
}

// How far the view is before the list's start (below 0) or behind its end.
float LoopScrollRect::BeyondEnds(RectAxis axis) const
{
    // Rounding in the spans must not count as a way beyond the end.
    constexpr float noise = 0.01f;
    const auto view = ViewSpan(axis), content = ContentSpan(axis);
    // Along the list's axis, the content's edge is the list's end only when no more lines can come
    // there. Across it, the edge always counts.
    if (view.Start < content.Start - noise && (axis != _axis || !HasMoreAt(Side::Start)))
        return view.Start - content.Start;
    if (view.End > content.End + noise && (axis != _axis || !HasMoreAt(Side::End)))
        return view.End - content.End;
    return 0;
}

Vector2 LoopScrollRect::NormalizedPosition() const
{
    return {NormalizedPosition(RectAxis::Horizontal), NormalizedPosition(RectAxis::Vertical)};
}

float LoopScrollRect::NormalizedPosition(RectAxis axis) const
{
    // Without cells or a known length there is nothing to measure, so the middle is answered.
    if (TotalCount <= 0 || _itemTypeEnd <= _itemTypeStart)
        return 0.5f;
    const auto view = ViewSpan(axis), whole = WholeSpan(axis);
    const float range = whole.Length() - view.Length();
    // A view of 500 that starts 500 into a whole of 2500 gives 500 / 2000 = 0.25. Beyond the ends
    // the result leaves 0 to 1. Without a range it is 1 when the view starts behind the list's
    // start, else 0.
    return range > 0.01f ? (view.Start - whole.Start) / range : view.Start > whole.Start;
}

bool LoopScrollRect::IsItemExistInBounds(int index) const
{
    return index >= _itemTypeStart && index < _itemTypeEnd && index - _itemTypeStart < _content->Node().ChildCount();
}

RectTransform* LoopScrollRect::GetItemsRectIfVisible(int index) const
{
    // Having a cell is enough: it may still lie in the margin outside the view.
    return IsItemExistInBounds(index) ? &Cell(index - _itemTypeStart) : nullptr;
}

std::optional<int> LoopScrollRect::GetIndexOfLastVisibleItem() const
{
    auto touchesView = [&](const RectTransform& cell, RectAxis axis) {
        const auto span = SpanOf(cell, axis), view = ViewSpan(axis);
        return span.Start <= view.End && span.End >= view.Start;
    };
    // Goes backwards, so the first cell that touches the view on both axes is the last visible
    // one.
    for (int index = _itemTypeEnd; index-- > _itemTypeStart;)
        if (auto* cell = GetItemsRectIfVisible(index);
            cell && touchesView(*cell, _axis) && touchesView(*cell, Other(_axis)))
            return index;
    return {};
}

int LoopScrollRect::GetClosestToCenterItemsIndex() const
{
    int closest = _itemTypeStart;
    float least = std::numeric_limits<float>::max();
    // Stops at the first index without a cell; an empty window answers its start. On a tie the
    // later item wins, so in a grid it is the last of the line.
    for (int index = _itemTypeStart; auto* cell = GetItemsRectIfVisible(index); ++index)
        if (const float distance = std::abs(SpanOf(*cell, _axis).Middle() - ViewSpan(_axis).Middle());
            distance <= least)
        {
            closest = index;
            least = distance;
        }
    return closest;
}

int LoopScrollRect::GetDirectionIfInvisible(int index) const
{
    if (index < 0 || index >= TotalCount)
        return 0;
    auto* cell = GetItemsRectIfVisible(index);
    // Items without cells lie on that side of the window on which their index is.
    if (!cell)
        return index < _itemTypeStart ? -1 : 1;
    const auto span = SpanOf(*cell, RectAxis::Horizontal), view = ViewSpan(RectAxis::Horizontal);
    return span.End < view.Start ? -1 : span.Start > view.End;
}

float LoopScrollRect::WayToCenter(int index) const
{
    const auto* first = GetItemsRectIfVisible(_itemTypeStart);
    if (!first)
        return 0;
    auto& lines = ContentLines();
    const auto cell = SpanOf(*first, _axis), view = ViewSpan(_axis);
    // Whole lines are subtracted, so items of one line get the same way. With 3 cells a line,
    // items 3 and 7 are 2 - 1 = 1 line apart.
    const auto linesBetween = static_cast<float>(index / lines.Cells - _itemTypeStart / lines.Cells);
    // Assumes lines as long as the first. With that cell at 0 to 50, a view of 0 to 300, a spacing
    // of 10 and 5 lines between, the way is -125 + 5 * 60 = 175.
    return (cell.Start + cell.End - view.Start - view.End) / 2 + linesBetween * (cell.Length() + lines.Spacing);
}

float LoopScrollRect::GetNormalizedPosition(int index, ItemPositionType positionType) const
{
    auto& lines = ContentLines();
    const auto* first = GetItemsRectIfVisible(_itemTypeStart);
    const float step = (first ? SpanOf(*first, _axis).Length() : 0) + lines.Spacing;
    const float padding = lines.Padding.Sum(Horizontal && !Vertical ? RectAxis::Horizontal : RectAxis::Vertical);
    const float view = ViewSpan(_axis).Length();
    // No spacing follows the last line. 20 lines with a step of 60 and a spacing of 10, without
    // padding, in a view of 300 leave 1200 - 10 - 300 = 890 to scroll.
    const float range = step * static_cast<float>(LinesOf(TotalCount)) - lines.Spacing + padding - view;
    if (range <= 0)
        return 0;
    if (positionType < ItemPositionType::Begin || positionType > ItemPositionType::End)
        throw OutOfRangeError("There is no such position in an item.", "positionType");

    const int line = index / lines.Cells;
    const float point = step * (static_cast<float>(line) + 0.5f * static_cast<float>(positionType));
    return std::clamp((point - view / 2) / range, 0.0f, 1.0f);
}

}
