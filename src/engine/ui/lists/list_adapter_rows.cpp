/*
 * Fill makes, measures and places the rows of a list that lie in the viewport. It reads the range
 * of visible items from the offset and the known line sizes, moves other rows from _shown to
 * _spare, and adds missing ones through Show. That takes a spare or makes a new row, has the
 * subclass fill it and measures it. A measured size can change the range, so the range is worked
 * out anew after each row. _shown stays sorted by item index, because the lookups are binary
 * searches.
 */
#include "engine/base/numbers.h"
#include "engine/loop/guard.h"
#include "engine/scene/copying.h"
#include "engine/scene/scenes.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/lists/list_adapter.h"

#include <algorithm>

namespace Lib::Engine
{

// Of rows without size any number would fit into the view.
static constexpr float LeastSize = 1;

// kept for the lines that come next at either end
static constexpr int SpareLines = 2;

static int IndexOf(const std::unique_ptr<ItemViewsHolder>& holder) { return holder->ItemIndex(); }

ItemViewsHolder* ListAdapter::HolderOf(int index) const
{
    auto found = std::ranges::lower_bound(_shown, index, {}, IndexOf);
    return found != _shown.end() && IndexOf(*found) == index ? found->get() : nullptr;
}

// One row at a time, since its size decides how many more are needed.
void ListAdapter::Fill()
{
    if (!IsOn() || _isFilling)
        return;
    // The assignment sets the flag and yields a reference to it, and the destructor clears it even
    // if a hook throws. While it is set, a nested call of Fill returns at once.
    struct Filling
    {
        bool& Flag;
        ~Filling() { Flag = false; }
    } filling{_isFilling = true};

    const double view = CurrentSpan().View;
    auto visibleItems = [&] {
        // The offset counts the padding, while the first line begins at 0.
        const double start = _offset - _padding.Before(_axis);
        const int first = _lines.FirstEndingBehind(start);
        int end = first;
        while (end < _lines.Count() && _lines.StartOf(end) < start + view)
            ++end;
        // The last line of a grid may be incomplete: 10 items at 4 per line have 3 lines, and 3 *
        // 4 is cut to 10.
        return std::pair(std::min(first * _perLine, _itemCount), std::min(end * _perLine, _itemCount));
    };
    auto releaseHidden = [&] {
        const auto [first, end] = visibleItems();
        Release(0, first);
        Release(end, _itemCount);
        return std::pair(first, end);
    };

    // the first line that the player has seen and still sees
    auto [first, end] = releaseHidden();
    const int anchorLine = LineOf(FirstVisibleIndex().value_or(first));
    // Rows that are already there may have changed their size. This can move the offset and the
    // lines, so the loop below begins with a new range.
    for (auto& holder : _shown)
        Measure(*holder, anchorLine);

    for (std::tie(first, end) = releaseHidden(); auto index = NextToShow(first, end);)
    {
        Show(*index, anchorLine);
        std::tie(first, end) = releaseHidden();
    }

    // Placed only now, since each measuring may have moved the offset and the starts of later
    // lines.
    for (auto& holder : _shown)
        holder->Root().PlaceByLayout(_axis, static_cast<float>(StartOf(holder->ItemIndex()) - _offset),
                                     _lines.SizeOf(LineOf(holder->ItemIndex())));
    for (auto& holder : _spare)
        holder->Root().Node().SetActive(false);
}

// Outward from the rows that are there, so that none is made which the others then push out of view.
std::optional<int> ListAdapter::NextToShow(int first, int end) const
{
    // With items 3 to 7 in view and rows for 5 and 6, the calls answer 7, then 4, then 3, then
    // none.
    const int firstShown = FirstVisibleIndex().value_or(first);
    for (int index = firstShown; index < end; ++index)
        if (!HolderOf(index))
            return index;
    return firstShown > first ? std::optional(firstShown - 1) : std::nullopt;
}

void ListAdapter::Show(int index, int anchorLine)
{
    auto taken = TakeHolder(index);
    auto& holder = **_shown.insert(std::ranges::lower_bound(_shown, index, {}, IndexOf), std::move(taken));
    // A recycled row still has the size of its last item, so it begins again with the template's.
    holder.Root().SetSizeByLayout(_axis, TemplateSize(_axis));
    PlaceAcross(holder);
    Guard(this, [&] { UpdateViewsHolder(holder); });
    holder.MarkForRebuild();
    Measure(holder, anchorLine);
}

std::unique_ptr<ItemViewsHolder> ListAdapter::TakeHolder(int index)
{
    // A spare that may not be recycled is passed over here and stays in _spare until TidySpares
    // destroys it.
    auto found = std::ranges::find_if(_spare, [&](auto& holder) { return IsRecyclable(*holder); });
    if (found == _spare.end())
        return CreateViewsHolder(index);

    auto holder = std::move(*found);
    _spare.erase(found);
    holder->_itemIndex = index;
    holder->Root().Node().SetActive(true);
    return holder;
}

void ListAdapter::GiveRow(ItemViewsHolder& holder, int index)
{
    auto& row = Instantiate(*_template, &View().Content()->Node());
    holder._root = FindRect(row);
    holder._itemIndex = index;
    row.SetActive(true);
    holder.CollectViews();

    // The click looks for the holder by the row's root at the time of the click. The holder may
    // show another item by then, and a row that is among the spares is not found and reports
    // nothing.
    if (auto button = row.FindComponent<Button>())
        button->OnClick().Add([self = Ref<ListAdapter>(this), root = holder._root] {
            auto found = std::ranges::find(self->_shown, root, [](auto& shown) { return shown->_root; });
            if (found != self->_shown.end())
                self->OnItemClicked(**found);
        });
}

// Their rows stay active until the end of the filling, which most likely takes them again.
void ListAdapter::Release(int first, int end)
{
    const auto from = std::ranges::lower_bound(_shown, first, {}, IndexOf);
    const auto to = std::ranges::lower_bound(from, _shown.end(), end, {}, IndexOf);
    std::move(from, to, std::back_inserter(_spare));
    _shown.erase(from, to);
}

void ListAdapter::PlaceAcross(ItemViewsHolder& holder) const
{
    const auto across = Other(_axis);
    if (!_isGrid)
        return holder.Root().PlaceByLayout(across, _padding.Before(across), _room);

    // a grid stands in the middle of its room
    const float step = TemplateSize(across) + _spacing;
    // With room for 320, two cells of 100 and a spacing of 10, the line takes 2 * 110 - 10 = 210
    // and the margin is 55. Item 5 is cell 1 and lies at 165 behind the padding. A line wider than
    // the room begins at its start.
    const float margin = std::max((_room - (static_cast<float>(_perLine) * step - _spacing)) / 2, 0.0f);
    const auto cell = static_cast<float>(holder.ItemIndex() % _perLine);
    holder.Root().PlaceByLayout(across, _padding.Before(across) + margin + cell * step, TemplateSize(across));
}

void ListAdapter::Measure(ItemViewsHolder& holder, int anchorLine)
{
    if (holder._isMarked)
    {
        Layout::RebuildNow(holder.Root());
        holder.UnmarkForRebuild();
    }

    const int line = LineOf(holder.ItemIndex());
    // fmax also turns a size that is not a number into LeastSize.
    const float size = std::fmax(Along(holder.Root().Size(), _axis), LeastSize);
    if (_isGrid || size == _lines.SizeOf(line))
        return;
    // A line before the anchor that was counted with 80 and measures 100 moves the offset by 20,
    // so the anchor stays where it is on screen. The old size is needed for this, hence SetSize
    // comes after.
    if (line < anchorLine)
        _offset += static_cast<double>(size) - _lines.SizeOf(line);
    _lines.SetSize(line, size);
}

void ListAdapter::TidySpares()
{
    int kept = 0;
    std::erase_if(_spare, [&](auto& holder) {
        // Rows that can't be recycled are not counted. At 3 cells per line up to 6 spares stay.
        if (IsRecyclable(*holder) && ++kept <= SpareLines * _perLine)
            return false;
        Destroy(holder->Root().Node());
        return true;
    });
}

int ListAdapter::CellsThatFit() const
{
    if (!_isGrid)
        return 1;
    if (_cellsPerLine > 0)
        return _cellsPerLine;
    // The last cell needs no spacing behind it, so one is added to the room: (320 + 10) / (100 +
    // 10) gives 3 cells. Even a room that is too narrow gets one.
    return std::max(TruncTo<int>((_room + _spacing) / std::max(TemplateSize(Other(_axis)) + _spacing, LeastSize)), 1);
}

float ListAdapter::RoomAcross() const
{
    return std::max(Along(View().Viewport().Size(), Other(_axis)) - _padding.Sum(Other(_axis)), 0.0f);
}

float ListAdapter::TemplateSize(RectAxis axis) const
{
    return std::fmax(Along(FindRect(*_template)->Size(), axis), LeastSize);
}

}
