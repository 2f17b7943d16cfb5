// How the list moves, and its scrollbars. A way above 0 leads to later items.

#include "ui/loop_scroll/loop_scroll_rect.h"

#include "core/logging/debug_logger.h"
#include "engine/base/numbers.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/scene/scene_node.h"

#include <glm/geometric.hpp>

namespace Lib::Engine::UI::LoopScroll
{

using Logging::DebugLogger;

// On the way to later items the content moves to the left, or up.
static float WaySign(RectAxis axis) { return axis == RectAxis::Horizontal ? -1 : 1; }

// Moves the content only and leaves the window of cells as it is; a way of 10 takes 10 from x, or
// adds 10 to y.
void LoopScrollRect::Shift(RectAxis axis, float way)
{
    auto position = _content->AnchoredPosition();
    Along(position, axis) += WaySign(axis) * way;
    _content->SetAnchoredPosition(position);
}

// Moves the content and then brings the cells up to date, so lines may have come or gone when it
// returns, and spans measured before are out of date.
void LoopScrollRect::Scroll(RectAxis axis, float way)
{
    // A position that is not a finite number would stay so in each later sum.
    if (way == 0 || !std::isfinite(way))
        return;
    Shift(axis, way);
    UpdateItems();
}

float LoopScrollRect::Overstretch(RectAxis axis) const
{
    // 0 means nothing to pull back, so callers need no check of their own for free movement or a
    // locked axis.
    return Movement == MovementType::Unrestricted || !MayMove(axis) ? 0 : BeyondEnds(axis);
}

// Content that is shorter than the view hides how far it is beyond, and shows it with each line that comes.
void LoopScrollRect::PullInside(RectAxis axis)
{
    // Measured anew in each round, as a line that comes changes the result. The limit ends the
    // loop even when it does not settle.
    constexpr int mostRounds = 32;
    for (int round = 0; round < mostRounds && Overstretch(axis) != 0; ++round)
        Scroll(axis, -Overstretch(axis));
}

// A touch halts a gliding list at once, before it is known whether it becomes a drag.
void LoopScrollRect::OnPotentialDrag(PointerEvent& event)
{
    if (event.IsMain())
        StopMovement();
}

void LoopScrollRect::OnBeginDrag(PointerEvent& event)
{
    if (!event.IsMain() || !_content)
        return;
    // Kept in the viewport's own coordinates, which do not move with the content.
    _dragStart = Viewport().PointInRect(event.Position);
    // Both are reset together, or the next late update would take the difference for a pull.
    _dragged = _draggedBefore = {0, 0};

    // a list that is caught while it springs back goes on from there
    for (auto axis : EachAxis)
        if (const float beyond = Overstretch(axis); Movement == MovementType::Elastic && RubberScale > 0)
            Along(_dragStart, axis) -=
                WaySign(axis) * (OverStretchOf(beyond / RubberScale, ViewSpan(axis).Length()) - beyond);
    _isDragging = true;

    // A handler may destroy the list, so its members are touched again only if it is still there.
    Ref<LoopScrollRect> self = this;
    _authoredDragBegan.Invoke();
    if (self)
        OnDragBegan.Raise();
}

void LoopScrollRect::OnDrag(PointerEvent& event)
{
    // Moves count only between a begin and an end of the main pointer.
    if (!event.IsMain() || !_isDragging)
        return;
    // The whole way since the start, not since the last event, so rounding does not add up.
    const auto finger = Viewport().PointInRect(event.Position) - _dragStart;
    for (auto axis : EachAxis)
    {
        const float wanted = WaySign(axis) * Along(finger, axis);
        if (!MayMove(axis) || !std::isfinite(wanted))
            continue;
        // Only what is new: with 40 already dragged and 55 wanted, the list goes 15 further.
        Scroll(axis, wanted - Along(_dragged, axis));

        const float beyond = Overstretch(axis);
        // The content has first followed the finger in full. An elastic list then keeps only the
        // rubber band's share of what lies beyond the end, a clamped one keeps nothing.
        const float given = Movement == MovementType::Elastic ? RubberDelta(beyond, ViewSpan(axis).Length()) : 0;
        const float back = given * RubberScale - beyond;
        Scroll(axis, back);
        // Records where the content really is. A clamped list pulled 30 beyond its end goes back
        // by 30 and notes 0, so the next event again starts from the finger's full way.
        Along(_dragged, axis) = wanted + back;
    }
}

void LoopScrollRect::OnEndDrag(PointerEvent& event)
{
    // Lets OnLateUpdate tell the listeners once, when the list has come to rest.
    _isWaitingToStop = true;
    if (event.IsMain())
        _isDragging = false;
}

void LoopScrollRect::OnWheel(PointerEvent& event)
{
    if (!_content)
        return;

    // a list with one axis takes either wheel
    auto steps = Vector2(event.WheelSteps.x, -event.WheelSteps.y);
    // The stronger wheel goes into both components, so it does not matter which axis the list has:
    // 0.2 and -1 become -1 and -1. On a tie the vertical wheel counts.
    if (Horizontal != Vertical)
        steps = Vector2(std::abs(steps.x) > std::abs(steps.y) ? steps.x : steps.y);

    for (auto axis : EachAxis)
    {
        if (MayMove(axis))
            Scroll(axis, WaySign(axis) * Along(steps, axis) * ScrollSensitivity);
        // An elastic list may go beyond its end here and is brought back by Glide.
        if (Movement == MovementType::Clamped)
            PullInside(axis);
    }
}

// One frame without a finger: an elastic list beyond its end springs back, otherwise the speed
// runs out. The velocity is kept in the content's direction, so it changes sign on the way in and
// out.
void LoopScrollRect::Glide(RectAxis axis, float seconds)
{
    const float beyond = Overstretch(axis);
    float speed = WaySign(axis) * Along(_velocity, axis);
    float way = 0;
    if (beyond != 0 && Movement == MovementType::Elastic)
    {
        float left = SpringBack(beyond, speed, Elasticity, seconds);
        // The rest is dropped at once, so the spring ends instead of creeping closer for ever.
        if (std::abs(left) < 0.1f)
            left = speed = 0;
        // If 20 are beyond and 15 are to be left, the way is -5.
        way = left - beyond;
    }
    else
    {
        // Without inertia the list stands still as soon as it is let go.
        speed = Inertia ? SlowedDown(speed, DecelerationRate, seconds) : 0;
        way = speed * seconds;
    }

    Along(_velocity, axis) = WaySign(axis) * speed;
    if (MayMove(axis))
        Scroll(axis, way);
    if (Movement == MovementType::Clamped)
        PullInside(axis);
}

void LoopScrollRect::OnLateUpdate()
{
    // Comes before _draggedBefore is brought up to date below, so a pull that has not yet become
    // velocity does not pass for rest.
    if (_isWaitingToStop && length(_velocity) < 0.01f && _dragged == _draggedBefore)
    {
        // Cleared before the handlers run, so that each wait is answered once.
        _isWaitingToStop = false;
        Ref<LoopScrollRect> self = this;
        _authoredStop.Invoke();
        if (self)
            OnStopMoving.Raise();
        // The rest of the update would work on an object that is gone.
        if (!self)
            return;
    }
    if (!_content)
        return;

    // the last move of a flick comes in the frame of its release
    const auto seconds = static_cast<float>(Clock::UnscaledDelta());
    // The way dragged since the last late update, which also becomes the new mark.
    const auto pulled = _dragged - std::exchange(_draggedBefore, _dragged);
    for (auto axis : EachAxis)
    {
        // A finger that holds still goes to the other branch: its pull of 0 enters the velocity,
        // and the list does not glide under it.
        if (!_isDragging && pulled == Vector2(0))
            Glide(axis, seconds);
        else if (Inertia)
            Along(_velocity, axis) = DragVelocity(Along(_velocity, axis), WaySign(axis) * Along(pulled, axis), seconds);
    }
    Layout::Register(this);
}

void LoopScrollRect::OnLayout(LayoutPhase phase)
{
    if (phase != LayoutPhase::During || !IsOn() || !_content)
        return;

    // All that the listeners and scrollbars depend on, except which items the window holds.
    auto measure = [&] {
        return std::array{ViewSpan(_axis), ContentSpan(_axis), ViewSpan(Other(_axis)), ContentSpan(Other(_axis))};
    };
    // Comes before the comparison, because a scrollbar can take room from the viewport.
    ArrangeScrollbars();
    // The window's start is compared too: with lines of equal length the spans can look the same
    // while other items are shown.
    if (measure() == _told && _itemTypeStart == _toldStart)
        return;

    // a view that has grown needs more lines
    if (_itemTypeEnd > _itemTypeStart)
        UpdateItems();

    // The rubber band is for fingers: what a new size has left beyond the end is never seen there.
    if (_told[0].Length() > 0 && _told[0].Length() != ViewSpan(_axis).Length() && !_isDragging)
        PullInside(_axis);
    // Measured again after the cells and the pull have changed things, or the next layout would
    // report the same change once more.
    _told = measure();
    _toldStart = _itemTypeStart;
    for (auto axis : EachAxis)
        ShowOnScrollbar(axis);

    Ref<LoopScrollRect> self = this;
    // Read before any handler runs, so both kinds of listener get the same value.
    const auto position = NormalizedPosition();
    if (!_authoredChange.Calls.empty())
        _authoredChange.Invoke(Value::Of(position));
    if (self)
        OnValueChanged.Raise(position);
}

void LoopScrollRect::ScrollBy(float way)
{
    Scroll(_axis, way);
    // Even an elastic list ends exactly at its end here, without springing back.
    Scroll(_axis, -Overstretch(_axis));
}

void LoopScrollRect::SetNormalizedPosition(RectAxis axis, float value)
{
    if (!MayMove(axis))
        DebugLogger::LogError("Mismatching axis!");
    // The length of a line is taken from the cells, so at least one is needed, and a known number
    // of items.
    if (TotalCount < 1 || _itemTypeEnd <= _itemTypeStart || !std::isfinite(value))
        return;
    // The spans below must come from a finished layout.
    Layout::RebuildNow(*_content);

    // In lines from the window's first one: the whole list is too long for a float's units.
    auto wayTo = [&] {
        const auto view = ViewSpan(axis), content = ContentSpan(axis);
        const double lines = static_cast<double>(value) * LinesOf(TotalCount) - LinesOf(_itemTypeStart);
        const double line = content.Length() / static_cast<double>(LinesOf(_itemTypeEnd - _itemTypeStart));
        return static_cast<float>(content.Start + lines * line) - value * view.Length() - view.Start;
    };
    if (std::abs(wayTo()) <= 0.01f)
        return;

    // A glide still under way would carry the list off again.
    Along(_velocity, axis) = 0;
    // A way of more than two windows would build and drop each line between, so the window is set
    // down near the target instead.
    if (axis == _axis && std::abs(wayTo()) > 2 * ContentSpan(axis).Length())
    {
        const int lastLine = std::max(LinesOf(TotalCount) - LinesOf(_itemTypeEnd - _itemTypeStart), 0);
        // Clamped, since the value itself may lie outside 0 to 1.
        JumpToLine(std::clamp(TruncTo<int>(static_cast<double>(value) * lastLine), 0, lastLine));
    }
    // Measured anew, as the jump has replaced the window; it covers what is left.
    Scroll(axis, wayTo());

    // the average line may have become another on the way
    if (value >= 0 && value <= 1)
        Scroll(axis, value == 0 || value == 1 ? wayTo() : -Overstretch(axis));
}

void LoopScrollRect::ScrollToCell(int index, float speed)
{
    // An endless list takes any index, also one below 0.
    if (TotalCount >= 0 && (index < 0 || index >= TotalCount))
        return EngineLog::Warning("invalid index {0}", index);
    // Written as a negation so that NaN is refused too.
    if (!(speed > 0))
        return EngineLog::Warning("invalid speed {0}", speed);
    // An earlier run would otherwise pull the list towards its own cell at the same time.
    StopFibers();
    StartFiber(*this, RunToCell(index, speed));
}

Fiber LoopScrollRect::RunToCell(int index, float speed)
{
    // Waits a frame before each step. While a finger drags, no step is taken, and the run goes on
    // afterwards.
    do
        co_await NextFrame();
    while (_isDragging || !StepToCell(index, speed * static_cast<float>(Clock::Delta())));
    // What is left of the velocity would carry the list past the cell.
    StopMovement();
}

// True when it is there, or as near as it gets.
bool LoopScrollRect::StepToCell(int index, float longestWay)
{
    // the list has become shorter meanwhile
    if (TotalCount >= 0 && index >= TotalCount)
        return true;

    auto* cell = GetItemsRectIfVisible(index);
    float distance = 0;
    if (cell)
    {
        // The cell lines up with the view's start, or with its end in a reversed list.
        const auto edge = ReverseDirection ? &Span::End : &Span::Start;
        distance = SpanOf(*cell, _axis).*edge - ViewSpan(_axis).*edge;
    }
    else
    {
        // no further than it seems to be, or a fast list would swing around it for ever
        const int lines = index < _itemTypeStart ? -LinesOf(_itemTypeStart - index) : LinesOf(index - _itemTypeEnd + 1);
        // An estimate from whole lines: with a window of 20 to 30, one cell a line and 50 a line,
        // item 45 is 16 lines or 800 away. At least 1 a line keeps the list moving when the cells
        // have no size.
        distance = static_cast<float>(lines) * std::max(LineStep(), 1.0f);
    }

    Scroll(_axis, std::clamp(distance, -longestWay, longestWay));
    // Not Overstretch, which is 0 for free movement: this run must stop at the list's end in each
    // mode.
    const float beyond = BeyondEnds(_axis);
    Scroll(_axis, -beyond);
    // Without a cell the distance was only estimated, so the run goes on. With one it ends when
    // the step covered the distance, or when the end of the list lay in the way: 5 beyond on a way
    // of 80 has the same sign.
    return cell && (std::abs(distance) <= longestWay || beyond * distance > 0);
}

const LoopScrollRect::ScrollbarSetting& LoopScrollRect::ScrollbarOf(RectAxis axis) const
{
    return axis == RectAxis::Horizontal ? _horizontalScrollbar : _verticalScrollbar;
}

// while it is on
void LoopScrollRect::ListenToScrollbars()
{
    for (auto axis : EachAxis)
    {
        auto& listener = _scrollbarListeners[std::to_underlying(axis)];
        // Let go first, so that a second call does not leave two listeners on one bar. While the
        // list is off, none is added.
        listener.Dispose();
        if (auto bar = ScrollbarOf(axis).Bar; bar && IsOn())
            listener = bar->OnValueChanged().Add(
                [self = Ref<LoopScrollRect>(this), axis](float value) { self->SetNormalizedPosition(axis, value); });
    }
}

bool LoopScrollRect::IsScrollingNeeded(RectAxis axis) const
{
    // ContentSpan is never shorter than the view, so content that fits gives equal lengths, and
    // only rounding has to be allowed for.
    return ContentSpan(axis).Length() > ViewSpan(axis).Length() + 0.01f;
}

bool LoopScrollRect::MakesRoomFor(RectAxis axis) const
{
    // A part that is not set does not stand in the way.
    auto isChild = [&](Ref<Component> part) { return !part || part->Node().Parent() == &Node(); };
    auto& setting = ScrollbarOf(axis);
    // Viewport and bars must share this node as their parent, because the room taken is counted
    // from the parent's edges.
    return setting.Bar && setting.Visibility == ScrollbarVisibility::AutoHideAndExpandViewport && _viewport &&
           isChild(_viewport) && isChild(_horizontalScrollbar.Bar) && isChild(_verticalScrollbar.Bar);
}

// A scrollbar takes its room across its axis, from the viewport and from the other scrollbar.
void LoopScrollRect::ArrangeScrollbars()
{
    auto stretch = [](RectTransform& rect, RectAxis axis, float taken) {
        auto min = rect.AnchorMin(), max = rect.AnchorMax(), position = rect.AnchoredPosition(),
             size = rect.SizeDelta();
        Along(min, axis) = Along(position, axis) = 0;
        Along(max, axis) = 1;
        // With the anchors at both edges, the size is relative to the parent: 25 taken of 400
        // leaves 375.
        Along(size, axis) = -taken;
        rect.SetAnchors(min, max);
        rect.SetAnchoredPosition(position);
        rect.SetSizeDelta(size);
    };
    // The vertical bar comes first, so the width it takes from the viewport is set before the
    // horizontal round measures.
    for (auto axis : {RectAxis::Vertical, RectAxis::Horizontal})
    {
        auto& setting = ScrollbarOf(axis);
        const auto across = Other(axis);
        const bool isNeeded = IsScrollingNeeded(axis);
        if (setting.Bar && setting.Visibility != ScrollbarVisibility::Permanent)
            setting.Bar->Node().SetActive(isNeeded);

        if (MakesRoomFor(axis))
        {
            // A bar of 20 with a spacing of 5 takes 25. One that is not needed takes 0, which
            // gives the room back.
            const float taken = isNeeded ? Along(RectOf(*setting.Bar).Size(), across) + setting.Spacing : 0;
            stretch(*_viewport, across, taken);
            if (auto other = ScrollbarOf(across).Bar)
                stretch(RectOf(*other), across, taken);
        }
        else if (MakesRoomFor(across))
            stretch(*_viewport, across, 0);
    }
}

void LoopScrollRect::ShowOnScrollbar(RectAxis axis)
{
    const auto bar = ScrollbarOf(axis).Bar;
    if (!bar)
        return;

    // of thousands of rows the view's true share would be a speck
    constexpr float leastSize = 0.08f;
    // A list that is empty or endless has no length to compare with, and its bar is filled whole.
    const float whole = TotalCount < 1 ? 0 : WholeSpan(axis).Length();
    // The handle shrinks by as much as the list is pulled beyond its end.
    const float seen = ViewSpan(axis).Length() - std::abs(Overstretch(axis));
    // 500 of 2500 gives 0.2; 500 of 50000 would be 0.01 and is raised to 0.08.
    bar->SetSize(whole > 0 ? std::max(seen / whole, leastSize) : 1);
    // With an event, the bar's listener would send the value straight back as an order to scroll.
    bar->SetValueWithoutEvent(NormalizedPosition(axis));
}

void LoopScrollRect::OnEnabled()
{
    ListenToScrollbars();
    // Asks for a layout now instead of waiting for the next late update.
    Layout::Register(this);
}

void LoopScrollRect::OnDisabled()
{
    for (auto& listener : _scrollbarListeners)
        listener.Dispose();
    _isDragging = false;
    // Otherwise the rest of a drag that was cut off would count as a pull when the list is on
    // again.
    _draggedBefore = _dragged;
    StopMovement();
}

void LoopVerticalScrollRect::OnCreated()
{
    // Only reported: a vertical list needs a fixed number of columns, as its lines are rows.
    if (HasUnsupportedGrid())
        DebugLogger::LogError(Whole().Class->FullName + " unsupported GridLayoutGroup constraint");
}

void LoopHorizontalScrollRect::OnCreated()
{
    // The counterpart for columns: here the grid must fix the number of its rows.
    if (HasUnsupportedGrid())
        EngineLog::Error("[LoopHorizontalScrollRect] unsupported GridLayoutGroup constraint");
}

void Describe(EnumBuilder<LoopScrollRect::ScrollbarVisibility>& values)
{
    values.Define({VALUE(Permanent), VALUE(AutoHide), VALUE(AutoHideAndExpandViewport)});
}

void LoopScrollRect::ScrollbarSetting::Describe(TypeBuilder<ScrollbarSetting>& type)
{
    type.Define({FIELD(Bar), FIELD(Visibility), FIELD(Spacing)});
}

void LoopScrollRect::Describe(TypeBuilder<LoopScrollRect>& type)
{
    // Fields with a Json entry are stored under that name instead of the member's own.
    type.Define<SceneBehaviour>({
        FIELD(Blueprint),
        FIELD(TotalCount),
        FIELD(Threshold),
        FIELD(ReverseDirection),
        FIELD(RubberScale),
        FIELD(_content, .Json = "Content", .Required = true),
        FIELD(Horizontal),
        FIELD(Vertical),
        FIELD(Movement),
        FIELD(Elasticity),
        FIELD(Inertia),
        FIELD(DecelerationRate),
        FIELD(ScrollSensitivity),
        FIELD(_viewport, .Json = "Viewport"),
        FIELD(_horizontalScrollbar, .Json = "HorizontalScrollbar"),
        FIELD(_verticalScrollbar, .Json = "VerticalScrollbar"),
        FIELD(_authoredDragBegan, .Json = "OnDragBegan"),
        FIELD(_authoredStop, .Json = "OnStopMoving"),
        FIELD(_authoredChange, .Json = "OnValueChanged"),
    });
    type.OnePerNode();
}

void LoopVerticalScrollRect::Describe(TypeBuilder<LoopVerticalScrollRect>& type) { type.Define<LoopScrollRect>({}); }

void LoopHorizontalScrollRect::Describe(TypeBuilder<LoopHorizontalScrollRect>& type)
{
    type.Define<LoopScrollRect>({});
}

}
