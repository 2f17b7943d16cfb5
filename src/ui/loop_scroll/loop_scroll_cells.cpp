// The window of items that have cells.

#include "engine/base/engine_log.h"
#include "engine/base/numbers.h"
#include "engine/ui/layout/grid_layout_group.h"
#include "engine/ui/layout/line_layout_group.h"
#include "engine_support/pooling/object_pool.h"
#include "ui/loop_scroll/loop_scroll_rect.h"
#include "ui/loop_scroll/loop_scroll_sources.h"

namespace Lib::Engine::UI::LoopScroll
{

using Pooling::ObjectPool;

ILoopScrollDataSource& LoopScrollRect::DataSource() const
{
    const auto source = _dataSource.lock();
    return source ? *source : LoopScrollSendIndexSource::Instance();
}

const LoopScrollRect::Lines& LoopScrollRect::ContentLines() const
{
    if (_lines)
        return *_lines;
    if (auto grid = _content->Node().FindComponent<GridLayoutGroup>())
        return _lines.emplace(std::max(grid->ConstraintCount(), 1), std::abs(Along(grid->Spacing(), _axis)),
                              grid->Padding(), Along(grid->CellSize(), _axis));
    if (auto line = _content->Node().FindComponent<LineLayoutGroup>())
        return _lines.emplace(1, line->Spacing(), line->Padding());
    return *(_lines = Lines{});
}

bool LoopScrollRect::HasUnsupportedGrid() const
{
    const auto needed = _axis == RectAxis::Vertical ? GridConstraint::FixedColumnCount : GridConstraint::FixedRowCount;
    const auto grid = _content ? _content->Node().FindComponent<GridLayoutGroup>() : nullptr;
    return grid && grid->Constraint() != needed;
}

int LoopScrollRect::LinesOf(int items) const
{
    const int cells = ContentLines().Cells;
    return items / cells + (items % cells > 0);
}

bool LoopScrollRect::HasMoreAt(Side side) const
{
    if (TotalCount < 0)
        return true;
    return side == Side::Start ? _itemTypeStart >= ContentLines().Cells : _itemTypeEnd < TotalCount;
}

// with the spacing
float LoopScrollRect::GetSize(const RectTransform& cell) const
{
    auto& lines = ContentLines();
    const float preferred = lines.CellSize ? *lines.CellSize : Layout::SizesInGroup(cell, _axis).Preferred;
    return lines.Spacing + (preferred > 0 ? preferred : Along(cell.Size(), _axis));
}

float LoopScrollRect::LineStep() const { return _content->Node().ChildCount() > 0 ? GetSize(Cell(0)) : 0; }

RectTransform& LoopScrollRect::Cell(int child) const { return RectOf(_content->Node().Child(child).GetTransform()); }

// The window is right before the source is asked, so a cell that can't be filled costs only itself.
RectTransform& LoopScrollRect::InstantiateNextItem(int index, Side side)
{
    auto& cell = ObjectPool::Take(Blueprint, &_content->Node());
    if (side == Side::Start)
        cell.SetAsFirstSibling();
    _itemTypeStart = std::min(_itemTypeStart, index);
    _itemTypeEnd = std::max(_itemTypeEnd, index + 1);
    DataSource().ProvideData(cell, index);
    return RectOf(cell.GetTransform());
}

// Answers its size; 0 at the list's end. An incomplete last line is completed first.
float LoopScrollRect::AddLine(Side side)
{
    if (!HasMoreAt(side))
        return 0;

    const int cells = ContentLines().Cells;
    float size = 0;
    if (side == Side::Start)
        for (int left = cells; left > 0; --left)
            size = std::max(size, GetSize(InstantiateNextItem(_itemTypeStart - 1, side)));
    else
        for (int left = cells - _content->Node().ChildCount() % cells; left > 0 && HasMoreAt(side); --left)
            size = std::max(size, GetSize(InstantiateNextItem(_itemTypeEnd, side)));

    Threshold = std::max(Threshold, 1.5f * size);
    return size;
}

bool LoopScrollRect::MayDropLine(Side side) const
{
    // the other lines are placed by the last one
    const int children = _content->Node().ChildCount();
    if (children <= ContentLines().Cells)
        return false;

    // what the rubber band pulls out of view comes back in a moment
    const bool isAtOtherEnd = side == Side::End ? !HasMoreAt(Side::Start) : _itemTypeEnd >= TotalCount - 1;
    if ((_isDragging || _velocity != Vector2(0)) && TotalCount >= 0 && isAtOtherEnd)
        return false;

    // a list of about the view's length would drop and add the same line again and again
    const auto view = Viewport().LocalRect();
    const float size = LineStep();
    return size <= std::abs(size * static_cast<float>(children) - std::abs(Vertical ? view.Y : view.X));
}

void LoopScrollRect::DropLine(Side side)
{
    auto& content = _content->Node();
    const int cells = ContentLines().Cells;
    const int count = side == Side::Start ? cells : (content.ChildCount() - 1) % cells + 1;
    for (int i = 0; i < count; ++i)
    {
        side == Side::Start ? ++_itemTypeStart : --_itemTypeEnd;
        ObjectPool::ReturnOrDestroy(content.Child(side == Side::Start ? 0 : content.ChildCount() - 1));
    }
}

void LoopScrollRect::DropAllCells() { ObjectPool::ReturnOrDestroyChildren(_content->Node()); }

// The content's other end stays where it is.
void LoopScrollRect::ChangeLinesAt(Side side, FunctionRef<void()> change)
{
    const auto otherEnd = side == Side::Start ? &Span::End : &Span::Start;
    const float before = SpanOf(*_content, _axis).*otherEnd;
    change();
    Layout::RebuildNow(*_content);
    Shift(_axis, SpanOf(*_content, _axis).*otherEnd - before);
}

// Adds or drops one line; false when neither is due.
bool LoopScrollRect::UpdateItemsAt(Side side)
{
    const auto view = ViewSpan(_axis), content = SpanOf(*_content, _axis);
    auto& padding = ContentLines().Padding;
    const float reach = side == Side::Start ? view.Start - content.Start - padding.Before(_axis)
                                            : content.End - view.End - (padding.Sum(_axis) - padding.Before(_axis));
    const float spare = reach - (_axis == RectAxis::Horizontal ? Threshold : 0);

    if (spare < 0 && HasMoreAt(side))
    {
        ChangeLinesAt(side, [&] { AddLine(side); });
        // lines without size would come for ever
        return SpanOf(*_content, _axis).Length() > content.Length();
    }
    if (spare <= Threshold || !MayDropLine(side))
        return false;

    // nor is a line dropped that is longer than the margin, and would be due again
    if (spare < GetSize(Cell(side == Side::Start ? 0 : _content->Node().ChildCount() - 1)))
        return false;
    ChangeLinesAt(side, [&] { DropLine(side); });
    return SpanOf(*_content, _axis).Length() < content.Length();
}

// Both sides take turns, so a long way needs no more cells than a short one.
void LoopScrollRect::UpdateItems()
{
    if (!Blueprint || !Node().IsActiveInHierarchy())
        return;
    for (bool hasChanged = true; hasChanged;)
    {
        hasChanged = UpdateItemsAt(Side::End);
        hasChanged |= UpdateItemsAt(Side::Start);
    }
}

// Puts that line at the view's start, without the lines between.
void LoopScrollRect::JumpToLine(int line)
{
    DropAllCells();
    _itemTypeStart = _itemTypeEnd = line * ContentLines().Cells;
    FillView(Side::End);
    Layout::RebuildNow(*_content);
    Shift(_axis, SpanOf(*_content, _axis).Start - ViewSpan(_axis).Start);
    UpdateItems();
}

void LoopScrollRect::BeginWindowAt(int index, const char* line)
{
    StopMovement();
    if (TotalCount >= 0 && index % ContentLines().Cells != 0)
        EngineLog::Warning("Grid will become strange since we can't fill items in the {0} line", line);
    DropAllCells();
    _itemTypeStart = _itemTypeEnd = index;
}

// Answers the room that is left, below 0 when the lines reach out of the view, and the size of the last line.
std::pair<float, float> LoopScrollRect::FillView(Side side)
{
    float room = Along(Viewport().Size(), _axis), lastSize = 0;
    for (float size = 0; room > 0 && (size = AddLine(side)) > 0; room -= size)
        lastSize = size;
    return {room, lastSize};
}

void LoopScrollRect::PlaceContent(float position)
{
    auto place = _content->AnchoredPosition();
    Along(place, _axis) = _axis == RectAxis::Vertical ? position : -position;
    _content->SetAnchoredPosition(place);
    Layout::RebuildNow(*_content);
}

void LoopScrollRect::RefillCells(int offset, bool fillViewRect)
{
    BeginWindowAt(ReverseDirection ? TotalCount - offset : offset, "first");
    const auto [room, lastSize] = FillView(ReverseDirection ? Side::Start : Side::End);
    if (!fillViewRect || room <= 0 || lastSize <= 0)
        return PlaceContent(0);

    const int earlier = std::max(0, offset - TruncTo<int>(room / lastSize) * ContentLines().Cells);
    if (earlier != offset)
        RefillCells(earlier, false);
}

void LoopScrollRect::RefillCellsFromEnd(int offset)
{
    BeginWindowAt(ReverseDirection ? offset : TotalCount - offset, "last");
    const float excess = std::max(0.0f, -FillView(ReverseDirection ? Side::End : Side::Start).first);
    PlaceContent(ReverseDirection ? -excess : excess);
}

void LoopScrollRect::RefreshCells()
{
    if (!IsOn())
        return;
    auto& content = _content->Node();
    const int kept = std::clamp(TotalCount < 0 ? 0 : TotalCount - _itemTypeStart, 0, content.ChildCount());
    _itemTypeEnd = _itemTypeStart + kept;
    for (int child = content.ChildCount(); child-- > kept;)
        ObjectPool::ReturnOrDestroy(content.Child(child));
    for (int child = 0; child < content.ChildCount(); ++child)
        DataSource().ProvideData(content.Child(child), _itemTypeStart + child);
}

void LoopScrollRect::ClearCells()
{
    _itemTypeStart = _itemTypeEnd = TotalCount = 0;
    DropAllCells();
}

}
