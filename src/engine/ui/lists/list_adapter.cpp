/*
 * Scrolls a long list by moving an offset over lines of known or assumed size, with holders in
 * _shown for the rows in view. Changes of items, padding or viewport first note where a row
 * stands, then alter _lines, then set _offset so that the row keeps its place, and Fill brings the
 * rows up to date. Jumps are goals, kept as functions, because rows measured on the way change the
 * lengths. FinishFrame follows the viewport, reaches the goal, animates, fills and reports the
 * position, in that order.
 */
#include "engine/ui/lists/list_adapter.h"

#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/loop/guard.h"
#include "engine/scene/scene_node.h"
#include "engine/tween/ease.h"

namespace Lib::Engine
{

static Ease EaseOf(ScrollEasing easing)
{
    switch (easing)
    {
    case ScrollEasing::SlowOut:
        return Ease::OutSine;
    case ScrollEasing::FastInSlowOut:
        return Ease::OutCubic;
    case ScrollEasing::SlowInOut:
        return Ease::InOutSine;
    case ScrollEasing::Linear:
        // Shares the return below with any value outside the enum.
        break;
    }
    return Ease::Linear;
}

ScrollView& ListAdapter::View() const { return *Node().FindComponent<ScrollView>(); }

void ListAdapter::Initialize()
{
    if (_isInitialized)
        return;
    auto content = View().Content();
    // Tested before the flag is set, so after a failure the next call tries again.
    if (!content || !_template || !FindRect(*_template))
        throw InvalidOperationError(
            "A list adapter needs a template with a rectangle, and a scroll view with content.");

    _isInitialized = true;
    // A view that scrolls on both axes is treated as vertical.
    _axis = View().Axes == RectAxes::Horizontal ? RectAxis::Horizontal : RectAxis::Vertical;

    // The content stands still and the rows move: far down a long list a float has no room for parts of a pixel.
    for (auto& component : content->Node().Components())
        if (PartOf<ILayoutController>(*component))
            component->SetEnabled(false);
    content->FillParent();

    // one that is no blueprint of its own stands in the list as a sample
    if (&_template->Root() == &Node().Root())
        _template->SetActive(false);
    _lines.Reset(0, 0, _spacing);
}

void ListAdapter::ResetItems(int count, ResetOptions options)
{
    Initialize();
    CheckNotFilling();
    // Lets 0 through, which empties the list, and throws for a negative count.
    CheckIndex(count, std::numeric_limits<int>::max());
    FollowViewport();

    // The first row in view keeps its place, though all before it count with the template's size again.
    const double toEnd = CurrentSpan().Range() - _offset;
    // Without rows in view this is _itemCount, which fails the next test.
    const int first = FirstVisibleIndex().value_or(_itemCount);
    const bool staysInView = first < std::min(_itemCount, count);
    // Negative for a row that is partly scrolled out: start 480 at offset 500 gives -20. If the
    // row starts at 400 after the reset, the goal is 420.
    const double place = staysInView ? StartOf(first) - _offset : 0;

    CancelAnimation();
    if (!options.KeepsVelocity)
        View().StopMovement();
    Release(0, _itemCount);
    _itemCount = count;
    _lines.Reset(LinesFor(count), TemplateSize(_axis), _spacing);
    // With nothing told, FinishFrame reports the position even if the span comes out the same.
    _told.reset();

    // The distance to the end is kept: at offset 900 of a range of 1000 it is 100, so a new range
    // of 1500 leads to 1400.
    if (options.KeepsEndEdge)
        GoTo([this, toEnd] { return CurrentSpan().Range() - toEnd; });
    else if (staysInView)
        GoTo([this, first, place] { return StartOf(first) - place; });
    else
        GoTo([offset = _offset] { return offset; });
}

void ListAdapter::InsertItems(int index, int count)
{
    CheckIndex(index, _itemCount + 1);
    // Keeps the total below the largest int.
    CheckIndex(count, std::numeric_limits<int>::max() - _itemCount);
    ChangeItems(index, 0, count);
}

void ListAdapter::RemoveItems(int index, int count)
{
    CheckIndex(index, _itemCount + 1);
    // With 10 items, index 7 allows a count of 0 to 3; index 10 allows only 0.
    CheckIndex(count, _itemCount - index + 1);
    ChangeItems(index, count, 0);
}

void ListAdapter::ChangeItems(int index, int removed, int inserted)
{
    Initialize();
    CheckNotFilling();
    FollowViewport();
    // Removing 2 at index 3 turns item 6 into 4, inserting 2 there turns item 3 into 5. A removed
    // item maps to the row that follows the gap.
    auto shifted = [&](int item) { return item < index ? item : std::max(item - removed, index) + inserted; };

    // Of a change that begins above the view, the first row in view that is left keeps its place.
    const int first = _lines.FirstEndingBehind(_offset - _padding.Before(_axis)) * _perLine;
    // If the first row in view is itself removed, the first one behind the gap takes its part.
    const int anchor = std::max(first, index + removed);
    // At offset 0 an insertion doesn't count as above, so new rows at the top come into view
    // instead of pushing it down.
    const bool isAbove =
        anchor < _itemCount && (removed > 0 ? StartOf(index) < _offset : index <= first && _offset > 0);
    const double place = isAbove ? StartOf(anchor) - _offset : 0;
    const bool wasStretched = CurrentSpan().Beyond() != 0;

    // Has to come before the renumbering, which would give removed rows the index of a remaining
    // one.
    Release(index, index + removed);
    for (auto& holder : _shown)
        holder->_itemIndex = shifted(holder->_itemIndex);
    _itemCount += inserted - removed;
    if (_isGrid)
    {
        // In a grid each later item may change its line, so measured sizes are given up. In a list
        // a line is an item, and the others keep theirs.
        _lines.Reset(LinesFor(_itemCount), TemplateSize(_axis), _spacing);
        for (auto& holder : _shown)
            PlaceAcross(*holder);
    }
    else
    {
        _lines.Remove(index, removed);
        _lines.Insert(index, inserted, TemplateSize(_axis));
    }

    // The animation follows its item; if that was removed, it heads for the next one, or the last.
    if (_animation)
        _animation->Index = std::min(shifted(_animation->Index), _itemCount - 1);
    if (_itemCount == 0)
        CancelAnimation();

    // A row at 500 with offset 480 has place 20; with 100 units inserted above, it starts at 600
    // and the offset becomes 580.
    if (isAbove)
        _offset = StartOf(shifted(anchor)) - place;
    // A view that was already beyond its range is left there, so that the change doesn't make it
    // snap back.
    if (!wasStretched)
        _offset = CurrentSpan().Cut(_offset);
    // An older goal may hold an index from before the change.
    _goal = nullptr;
    _told.reset();
    Fill();
}

void ListAdapter::JumpTo(int index, ScrollAim aim)
{
    CheckIndex(index, _itemCount);
    CancelAnimation();
    View().StopMovement();
    GoTo([this, index, aim] { return OffsetFor(index, aim); });
}

// Only notes the animation; FinishFrame moves the list. One that is replaced doesn't get its
// OnDone called.
bool ListAdapter::SmoothScrollTo(int index, ScrollAim aim, SmoothScroll scroll)
{
    CheckIndex(index, _itemCount);
    if (IsAnimating() && !scroll.Overrides)
        return false;
    View().StopMovement();
    _animation = {index, aim, std::move(scroll), Clock::UnscaledNow()};
    return true;
}

// Each frame takes its share of the way that is left, which changes as the rows on it are measured.
void ListAdapter::Animate()
{
    auto& [index, aim, scroll, start, wayGone] = *_animation;
    const double seconds = Clock::UnscaledNow() - start;
    // A duration of 0 goes straight to 1 and is never divided by.
    const double way = seconds < scroll.Seconds ? Eased(seconds / scroll.Seconds, EaseOf(scroll.Easing)) : 1;
    if (way < 1)
    {
        // The fraction is of the way left: from 0.5 gone to 0.75 it is 0.25 / 0.5, half of what
        // remains. As wayGone stays below 1, the divisor is never 0.
        _offset = std::lerp(_offset, CurrentSpan().Cut(OffsetFor(index, aim)), (way - wayGone) / (1 - wayGone));
        wayGone = way;
        return;
    }

    // Taken out first, as JumpTo cancels the animation that holds it.
    auto onDone = std::move(scroll.OnDone);
    JumpTo(index, aim);
    if (onDone)
        Guard(this, onDone);
}

double ListAdapter::Position() const
{
    const double range = _isInitialized ? CurrentSpan().Range() : 0;
    return range > 0 ? _offset / range : 0;
}

void ListAdapter::SetPosition(double position)
{
    CancelAnimation();
    View().StopMovement();
    // Computed from the range at each try, and cut by ReachGoal: 2 leads to the end. A value that
    // is not finite leads to the start.
    GoTo([this, position] { return std::isfinite(position) ? position * CurrentSpan().Range() : 0; });
}

void ListAdapter::SetPadding(const LayoutPadding& padding)
{
    // The new padding is stored in any case; before Initialize there is nothing else to do.
    if (std::exchange(_padding, padding) == padding || !_isInitialized)
        return;
    CheckNotFilling();
    _room = -1; // no room is that, so the rows are placed anew
    FollowViewport();
    Fill();
}

std::optional<int> ListAdapter::FirstVisibleIndex() const
{
    // Relies on _shown being in the order of the items.
    return _shown.empty() ? std::nullopt : std::optional(_shown.front()->ItemIndex());
}

std::optional<int> ListAdapter::LastVisibleIndex() const
{
    return _shown.empty() ? std::nullopt : std::optional(_shown.back()->ItemIndex());
}

float ListAdapter::SignedVisibility(int index) const
{
    CheckIndex(index, _itemCount);
    const double size = _lines.SizeOf(LineOf(index));
    const double start = StartOf(index) - _offset;
    // The hidden length, negative at the start and positive at the end. With size 100 and view
    // 300, a row at -25 gives -0.25, one at 250 gives 0.5, and one fully in view 0.
    const double hidden = start < 0 ? start : std::max(start + size - CurrentSpan().View, 0.0);
    return static_cast<float>(std::clamp(hidden / size, -1.0, 1.0));
}

ScrollSpan ListAdapter::Span()
{
    Initialize();
    return CurrentSpan();
}

void ListAdapter::MoveTo(double offset)
{
    // Else FinishFrame would undo the move. The offset is taken as it comes and not cut to the
    // range.
    _goal = nullptr;
    _offset = offset;
    Fill();
}

void ListAdapter::FinishFrame()
{
    Initialize();
    FollowViewport();
    if (_goal)
        ReachGoal();
    _goal = nullptr;

    // OnDone and the position handlers may destroy the adapter, so it is looked up again after
    // each.
    Ref<ListAdapter> self = this;
    if (IsAnimating())
        Animate();
    if (!self)
        return;
    Fill();
    TidySpares();

    if (std::exchange(_told, CurrentSpan()) == CurrentSpan())
        return;
    const double position = Position();
    OnPositionChanged(position);
    if (self)
        _positionChanged.Raise(position);
}

void ListAdapter::OnBeginDrag(PointerEvent& event)
{
    if (event.IsMain())
        CancelAnimation();
}

void ListAdapter::OnEndDrag(PointerEvent& event)
{
    if (event.IsMain())
        OnDragEnded();
}

ScrollSpan ListAdapter::CurrentSpan() const
{
    return {_offset, _lines.Length() + _padding.Sum(_axis), Along(View().Viewport().Size(), _axis)};
}

double ListAdapter::StartOf(int index) const { return _padding.Before(_axis) + _lines.StartOf(LineOf(index)); }

double ListAdapter::OffsetFor(int index, ScrollAim aim) const
{
    // the padding at an end is shown with the row there
    if (LineOf(index) == 0 && aim.ItemPoint == 0 && aim.ViewPoint == 0)
        return 0;
    const auto span = CurrentSpan();
    if (LineOf(index) == _lines.Count() - 1 && aim.ItemPoint == 1 && aim.ViewPoint == 1)
        return span.Range();
    // To centre a row of size 100 at 1000 in a view of 400, both points are 0.5: 1000 + 50 - 200 =
    // 850.
    return StartOf(index) + aim.ItemPoint * _lines.SizeOf(LineOf(index)) - aim.ViewPoint * span.View;
}

void ListAdapter::GoTo(std::function<double()> goal)
{
    Initialize();
    CheckNotFilling();
    FollowViewport();
    // The goal outlives this call: FinishFrame reaches for it once more, when sizes may have
    // changed, and then drops it.
    _goal = std::move(goal);
    ReachGoal();
}

void ListAdapter::ReachGoal()
{
    // Only rows that are seen for the first time move the goal. The bound is for rows that never keep a size.
    for (int tries = 0; tries < 32; ++tries)
    {
        _offset = CurrentSpan().Cut(_goal());
        Fill();
        // Fill may have measured rows and so moved the goal; the same sizes give exactly the same
        // number, which ends the search.
        if (_offset == CurrentSpan().Cut(_goal()))
            return;
    }
}

void ListAdapter::FollowViewport()
{
    // Stores the new room and leaves if it is the old one. Otherwise rows are only placed and
    // marked here, and the callers fill afterwards.
    if (const float room = RoomAcross(); std::exchange(_room, room) == room)
        return;

    if (const int perLine = CellsThatFit(); perLine != _perLine)
    {
        const auto first = FirstVisibleIndex();
        // Another number of cells in a line regroups the items, so the first row in view is noted
        // before and put back after.
        const double place = first ? StartOf(*first) - _offset : 0;
        _perLine = perLine;
        _lines.Reset(LinesFor(_itemCount), TemplateSize(_axis), _spacing);
        _offset = CurrentSpan().Cut(first ? StartOf(*first) - place : _offset);
    }
    for (auto& holder : _shown)
    {
        PlaceAcross(*holder);
        holder->MarkForRebuild();
    }
}

void ListAdapter::CheckIndex(int index, int end) const
{
    if (index < 0 || index >= end)
        throw OutOfRangeError(Format("{0} is outside a list of {1} items.", index, _itemCount), "index");
}

void ListAdapter::CheckNotFilling() const
{
    // Changes ask this before they release or renumber rows, which a row being filled still
    // depends on.
    if (_isFilling)
        throw InvalidOperationError("A list can't be changed while it makes or fills a row.");
}

void Describe(EnumBuilder<ScrollEasing>& values)
{
    values.Define({VALUE(SlowOut), VALUE(FastInSlowOut), VALUE(SlowInOut), VALUE(Linear)});
}

void ListAdapter::Describe(TypeBuilder<ListAdapter>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_template, .Json = "template", .Required = true),
        FIELD(_spacing, .Json = "spacing"),
        FIELD(_padding, .Json = "padding"),
        FIELD(_isGrid, .Json = "isGrid"),
        FIELD(_cellsPerLine, .Json = "cellsPerLine"),
    });
    type.Needs<ScrollView>();
}

}
