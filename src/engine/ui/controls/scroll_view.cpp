#include "engine/ui/controls/scroll_view.h"

#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/controls/scrollbar.h"

#include <glm/geometric.hpp>

namespace Lib::Engine
{

// A list that creeps slower looks as if it stood, so a press on it is meant for a row. Units a second.
static constexpr float NoticedSpeed = 80;

// what rounding may leave of a rectangle's place
static constexpr double Noise = 0.01;

// Offsets grow while the content moves to the left, or up.
static float OffsetSign(RectAxis axis) { return axis == RectAxis::Horizontal ? -1 : 1; }

RectTransform& ScrollView::Viewport() const { return _viewport ? *_viewport : RectOf(*this); }

ScrollSpan ScrollView::Span(RectAxis axis) const
{
    if (auto other = Node().FindComponent<IScrollContent>())
        return Has(Axes, axis) ? other->Span() : ScrollSpan{};
    if (!_content)
        return {};

    // top left corners, in the viewport's space
    auto cornerOf = [](const Rect& rect) { return Vector2(rect.X, rect.Y + rect.Height); };
    auto& viewport = Viewport();
    auto corner = cornerOf(_content->LocalRect());
    auto size = _content->Size();
    for (auto* rect = _content.Get(); rect && rect != &viewport; rect = rect->ParentRect())
    {
        corner = corner * Vector2(rect->LocalScale()) + Vector2(rect->LocalPosition());
        size *= Vector2(rect->LocalScale());
    }
    return {OffsetSign(axis) * Along(corner - cornerOf(viewport.LocalRect()), axis), Along(size, axis),
            Along(viewport.Size(), axis)};
}

void ScrollView::MoveTo(RectAxis axis, double offset)
{
    if (auto other = Node().FindComponent<IScrollContent>())
        return other->MoveTo(offset);
    if (!_content)
        return;
    auto position = _content->AnchoredPosition();
    Along(position, axis) += OffsetSign(axis) * static_cast<float>(offset - Span(axis).Offset);
    _content->SetAnchoredPosition(position);
}

Vector2 ScrollView::NormalizedPosition() const
{
    return {NormalizedPosition(RectAxis::Horizontal), NormalizedPosition(RectAxis::Vertical)};
}

float ScrollView::NormalizedPosition(RectAxis axis) const
{
    const auto span = Span(axis);
    const auto part = static_cast<float>(span.Range() > Noise ? span.Offset / span.Range() : 0);
    return axis == RectAxis::Horizontal ? part : 1 - part;
}

void ScrollView::SetNormalizedPosition(RectAxis axis, float position)
{
    if (!Has(Axes, axis) || !std::isfinite(position))
        return;
    Ref<ScrollView> self = this;
    Layout::Update();
    if (!self)
        return;
    Along(_velocity, axis) = 0;
    MoveTo(axis, Span(axis).Range() * (axis == RectAxis::Horizontal ? position : 1 - position));
}

void ScrollView::OnPotentialDrag(PointerEvent& event)
{
    if (!event.IsMain())
        return;
    if (length(_velocity) > NoticedSpeed)
        event.MayClick = false;
    StopMovement();
}

void ScrollView::OnBeginDrag(PointerEvent& event)
{
    _isDragging = event.IsMain();
    _finger = Viewport().PointInRect(event.Position);
}

void ScrollView::OnDrag(PointerEvent& event)
{
    if (!_isDragging)
        return;
    const auto finger = Viewport().PointInRect(event.Position);
    const auto way = finger - std::exchange(_finger, finger);
    for (auto axis : EachAxis)
        if (Has(Axes, axis) && std::isfinite(Along(way, axis)))
            Pull(axis, Along(way, axis));
}

void ScrollView::OnEndDrag(PointerEvent& event)
{
    _isDragging = false;
    if (event.IsCancelled)
        StopMovement();
}

void ScrollView::OnWheel(PointerEvent& event)
{
    auto steps = Vector2(event.WheelSteps.x, -event.WheelSteps.y);

    // a list with one axis takes either wheel
    if (Axes != RectAxes::Both)
        steps = Vector2(std::abs(steps.x) > std::abs(steps.y) ? steps.x : steps.y);

    StopMovement();
    for (auto axis : EachAxis)
        if (Has(Axes, axis))
        {
            const auto span = Span(axis);
            const double offset = span.Offset + Along(steps, axis) * WheelStep;
            MoveTo(axis, Movement == MovementType::Unrestricted ? offset : span.Cut(offset));
        }
}

// Starts from where the content is, not from where the drag began: rows may have come or been measured since.
void ScrollView::Pull(RectAxis axis, float way)
{
    const auto span = Span(axis);
    const auto view = static_cast<float>(span.View);
    double offset = span.Offset + OffsetSign(axis) * way;

    if (Movement == MovementType::Clamped)
        offset = span.Cut(offset);
    if (Movement == MovementType::Elastic)
    {
        offset += OverStretchOf(static_cast<float>(span.Beyond()), view) - span.Beyond();
        offset = span.Cut(offset) + RubberDelta(static_cast<float>(offset - span.Cut(offset)), view);
    }

    Along(_pulled, axis) += OffsetSign(axis) * static_cast<float>(offset - span.Offset);
    MoveTo(axis, offset);
}

void ScrollView::Glide(RectAxis axis, float seconds)
{
    const auto span = Span(axis);
    const bool isBeyond = Movement != MovementType::Unrestricted && std::abs(span.Beyond()) > Noise;
    float velocity = OffsetSign(axis) * Along(_velocity, axis);
    if (velocity == 0 && !isBeyond)
        return;

    double offset = 0;
    if (isBeyond && Movement == MovementType::Elastic)
    {
        float beyond = SpringBack(static_cast<float>(span.Beyond()), velocity, Elasticity, seconds);
        if (std::abs(beyond) < 0.1f)
            beyond = velocity = 0;
        offset = span.Cut(span.Offset) + beyond;
    }
    else
    {
        velocity = HasInertia ? SlowedDown(velocity, DecelerationRate, seconds) : 0;
        offset = span.Offset + velocity * seconds;
    }
    if (Movement == MovementType::Clamped && offset != span.Cut(offset))
    {
        offset = span.Cut(offset);
        velocity = 0;
    }

    Along(_velocity, axis) = OffsetSign(axis) * velocity;
    MoveTo(axis, offset);
}

void ScrollView::OnEnabled()
{
    for (auto axis : EachAxis)
        if (auto scrollbar = ScrollbarOf(axis))
            _scrollbarListeners[std::to_underlying(axis)] = scrollbar->OnValueChanged().Add(
                [self = Ref<ScrollView>(this), axis](float value) { self->SetNormalizedPosition(axis, value); });

    // it may have come too late for this frame's late update
    Layout::Register(this);
}

void ScrollView::OnDisabled()
{
    for (auto& listener : _scrollbarListeners)
        listener.Dispose();
    _isDragging = false;
    _pulled = {0, 0};
    StopMovement();
}

void ScrollView::OnLateUpdate()
{
    const auto seconds = static_cast<float>(Clock::UnscaledDelta());
    for (auto axis : EachAxis)
    {
        if (!Has(Axes, axis))
            continue;

        // the last move of a flick comes in the frame of its release
        const float pulled = std::exchange(Along(_pulled, axis), 0);
        if (_isDragging || pulled != 0)
            Along(_velocity, axis) = HasInertia ? DragVelocity(Along(_velocity, axis), pulled, seconds) : 0;
        else if (!IsResizedAtRest(axis))
            Glide(axis, seconds);
    }
    Layout::Register(this);
}

void ScrollView::OnLayout(LayoutPhase phase)
{
    if (phase != LayoutPhase::During || !IsOn())
        return;

    Ref<ScrollView> self = this;
    if (auto other = Node().FindComponent<IScrollContent>())
        other->FinishFrame();
    if (!self)
        return;

    const auto before = _told;
    for (auto axis : EachAxis)
    {
        const auto span = Span(axis);

        // The rubber band is for fingers. What a new size has left beyond its ends is never seen there.
        if (Has(Axes, axis) && IsResizedAtRest(axis) && Movement != MovementType::Unrestricted && span.Beyond() != 0)
            MoveTo(axis, span.Cut(span.Offset));

        _told[std::to_underlying(axis)] = Span(axis);
        ShowOnScrollbar(axis);
    }
    if (_told != before)
        _authoredChange.Invoke(Value::Of(NormalizedPosition()));
}

bool ScrollView::IsResizedAtRest(RectAxis axis) const
{
    const auto span = Span(axis);
    auto& told = _told[std::to_underlying(axis)];
    return (span.Length != told.Length || span.View != told.View) && !_isDragging && Along(_velocity, axis) == 0;
}

void ScrollView::ShowOnScrollbar(RectAxis axis)
{
    auto scrollbar = ScrollbarOf(axis);
    if (!scrollbar)
        return;

    const auto span = Span(axis);
    const bool fits = span.Range() <= Noise;
    scrollbar->Node().SetActive(!fits);
    if (fits)
        return;

    // of thousands of rows the view's true share would be a speck
    constexpr double LeastSize = 0.08;
    scrollbar->SetSize(static_cast<float>(std::max((span.View - std::abs(span.Beyond())) / span.Length, LeastSize)));
    scrollbar->SetValueWithoutEvent(NormalizedPosition(axis));
}

Ref<Scrollbar> ScrollView::ScrollbarOf(RectAxis axis) const
{
    return axis == RectAxis::Horizontal ? _horizontalScrollbar : _verticalScrollbar;
}

void ScrollView::Describe(TypeBuilder<ScrollView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_viewport, .Json = "viewport"),
        FIELD(_content, .Json = "content"),
        FIELD(Axes, .Json = "axes"),
        FIELD(Movement, .Json = "movement"),
        FIELD(Elasticity, .Json = "elasticity"),
        FIELD(HasInertia, .Json = "inertia"),
        FIELD(DecelerationRate, .Json = "decelerationRate"),
        FIELD(WheelStep, .Json = "wheelStep"),
        FIELD(_horizontalScrollbar, .Json = "horizontalScrollbar"),
        FIELD(_verticalScrollbar, .Json = "verticalScrollbar"),
        FIELD(_authoredChange, .Json = "onValueChanged"),
    });
    type.OnePerNode();
}

}
