#include "ui/elements/ui_rect_swipe_detector.h"

#include "engine/base/rect_math.h"
#include "engine/describe/type_builder.h"
#include "engine/input/input.h"
#include "engine/scene/rect_transform.h"
#include "engine/ui/canvas/canvas.h"

namespace Lib::Engine::UI::Elements
{

void UiRectSwipeDetector::OnUpdate()
{
    // a listener may destroy it
    const Ref<UiRectSwipeDetector> self = this;
    if (Input::WentDown(MouseButton::Left))
        Begin(Input::MousePosition());
    if (Input::WentUp(MouseButton::Left))
        End(Input::MousePosition());

    for (auto& touch : Input::Touches())
    {
        if (self && touch.Phase == TouchPhase::Began)
            Begin(touch.Position);
        if (self && touch.Phase == TouchPhase::Ended)
            End(touch.Position);
    }
}

void UiRectSwipeDetector::Begin(const Vector2& position)
{
    auto& rect = RectOf(*this);
    if (IsInside(rect.PointInRect(position), rect.LocalRect()))
        _startPosition = position;
}

void UiRectSwipeDetector::End(const Vector2& position)
{
    const auto start = std::exchange(_startPosition, std::nullopt);
    if (!start)
        return;
    const auto way = position - *start, size = glm::abs(way);
    if (std::max(size.x, size.y) < _minDistanceForSwipe * Canvas::PixelsPerUnit())
        return;

    using enum SwipeDirection;
    const auto sideways = way.x > 0 ? Right : Left, upright = way.y > 0 ? Up : Down;
    OnSwipe.Raise({*start, position, size.x > size.y ? sideways : upright});
}

void UiRectSwipeDetector::Describe(TypeBuilder<UiRectSwipeDetector>& type)
{
    type.Define<SceneBehaviour>({FIELD(_minDistanceForSwipe)});
    type.Needs<RectTransform>();
}

}
