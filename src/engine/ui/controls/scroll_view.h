#pragma once

#include "engine/assets/authored_event.h"
#include "engine/base/event_list.h"
#include "engine/scene/scene_behaviour.h"
#include "engine/ui/controls/pointer_event.h"
#include "engine/ui/controls/scroll_motion.h"
#include "engine/ui/layout/layout.h"

#include <array>

namespace Lib::Engine
{

class Scrollbar;

// How far something is scrolled on one axis, in units from its left or top end.
struct ScrollSpan
{
    double Offset = 0;
    double Length = 0;
    double View = 0;

    // the largest offset; 0 for what fits
    double Range() const { return std::max(Length - View, 0.0); }
    double Cut(double offset) const { return std::clamp(offset, 0.0, Range()); }

    // below 0 before its start, above 0 behind its end
    double Beyond() const { return Offset - Cut(Offset); }

    bool operator==(const ScrollSpan&) const = default;
};

// Stands beside a scroll view and is scrolled in place of its content's rectangle.
class IScrollContent
{
public:
    virtual ScrollSpan Span() = 0;
    virtual void MoveTo(double offset) = 0;

    // Once a frame, when the viewport has its size.
    virtual void FinishFrame() = 0;

protected:
    ~IScrollContent() = default;
};

// Moves its content inside a viewport: by drag and wheel, with inertia and a rubber band at the ends. Content that fits
// stays at the top left. A press stops a moving list and clicks nothing.
class ScrollView : public SceneBehaviour, public IDragHandler, public IWheelHandler, public ILayoutListener
{
public:
    RectAxes Axes = RectAxes::Vertical;
    MovementType Movement = MovementType::Elastic;
    float Elasticity = 0.1f; // the seconds that the spring roughly takes
    bool HasInertia = true;
    float DecelerationRate = 0.135f;
    float WheelStep = 120; // units

    // its own rectangle unless it has another
    RectTransform& Viewport() const;

    // somewhere below the viewport
    Ref<RectTransform> Content() const { return _content; }

    // of the content, in units a second: x to the right, y up
    const Vector2& Velocity() const { return _velocity; }
    void SetVelocity(const Vector2& velocity) { _velocity = velocity; }
    void StopMovement() { _velocity = {0, 0}; }

    bool IsDragging() const { return _isDragging; }

    // 0 shows the left or the bottom end, 1 the other. The setter lays the content out first, and stops that axis.
    Vector2 NormalizedPosition() const;
    float NormalizedPosition(RectAxis axis) const;
    void SetNormalizedPosition(RectAxis axis, float position);

    ScrollSpan Span(RectAxis axis) const;

    void OnPotentialDrag(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnWheel(PointerEvent& event) override;

    static void Describe(TypeBuilder<ScrollView>& type);

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateUpdate() override;

private:
    void OnLayout(LayoutPhase phase) override;

    void MoveTo(RectAxis axis, double offset);
    void Pull(RectAxis axis, float way);
    void Glide(RectAxis axis, float seconds);
    bool IsResizedAtRest(RectAxis axis) const;
    void ShowOnScrollbar(RectAxis axis);
    Ref<Scrollbar> ScrollbarOf(RectAxis axis) const;

    Ref<RectTransform> _viewport;
    Ref<RectTransform> _content;
    Ref<Scrollbar> _horizontalScrollbar; // both are hidden while the content fits
    Ref<Scrollbar> _verticalScrollbar;
    AuthoredEvent _authoredChange;

    std::array<Subscription, 2> _scrollbarListeners;
    std::array<ScrollSpan, 2> _told; // at the end of the frame before
    Vector2 _velocity{0, 0};
    Vector2 _finger{0, 0}; // in the viewport
    Vector2 _pulled{0, 0}; // in this frame
    bool _isDragging = false;
};

}
