#pragma once

#include "engine/base/event_list.h"
#include "engine/base/vectors.h"
#include "engine/scene/scene_behaviour.h"

#include <optional>

namespace Lib::Engine::UI::Elements
{

enum class SwipeDirection
{
    Down = 0,
    Up = 10,
    Right = 20,
    Left = 30
};

struct SwipeData
{
    Vector2 StartPosition; // in pixels
    Vector2 EndPosition;
    SwipeDirection Direction;
};

// Tells of swipes that begin in its rectangle, whatever lies over it. An exact diagonal counts as vertical.
class UiRectSwipeDetector final : public SceneBehaviour
{
public:
    static constexpr float LEAST_DISTANCE = 50; // units along an axis; what moves less is a tap

    EventList<const SwipeData&> OnSwipe;

    static void Describe(TypeBuilder<UiRectSwipeDetector>& type);

private:
    void OnUpdate() override;
    void Begin(const Vector2& position);
    void End(const Vector2& position);

    float _minDistanceForSwipe = LEAST_DISTANCE;
    std::optional<Vector2> _startPosition;
};

}
