#include "engine/ui/controls/pointers.h"

#include "engine/input/input.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/canvas/graphic.h"
#include "engine/ui/canvas/placed_graphics.h"
#include "engine/ui/controls/pointer_target.h"

#include <glm/geometric.hpp>

#include <algorithm>

namespace Lib::Engine::Pointers
{
namespace
{

// From its press to its release.
struct Pointer
{
    PointerEvent Event;
    Vector2 Place; // Event.Position follows once a frame, and before the release
    PointerTarget Pressed{};
    PointerTarget Dragged{};
};

// from the end of one tap to the beginning of the next, in seconds and units
constexpr double DoubleTapPause = 0.3;
constexpr float DoubleTapDistance = 64;

struct Tap
{
    PointerTarget Pressed{};
    Vector2 Place{0, 0};
    double End = -DoubleTapPause;
};

std::vector<Pointer> pointers;
Tap latestTap;
PointerTarget selected;
PointerTarget hovered;

int IdOf(MouseButton button) { return -1 - std::to_underlying(button); }

SceneNode* NodeAt(const Vector2& pixel)
{
    auto hit = TopmostHit(pixel);
    return hit ? &hit->Node() : nullptr;
}

// none while another pointer has it
SceneNode* IfFree(SceneNode* node, const Pointer& asker)
{
    auto hasIt = [&](const Pointer& other) {
        return &other != &asker && (other.Pressed.Node() == node || other.Dragged.Node() == node);
    };
    return std::ranges::any_of(pointers, hasIt) ? nullptr : node;
}

SceneNode* NearestToPress(const PointerTarget& hit)
{
    auto* pressed = hit.Nearest<IPressHandler>();
    auto* clicked = hit.Nearest<IClickHandler>();
    auto* node = hit.Node();
    while (node && node != pressed && node != clicked)
        node = node->Parent().Get();
    return node;
}

SceneNode* NearestToSelect(const PointerTarget& hit)
{
    auto* node = hit.Nearest<ISelectHandler>();
    return node && node->FindComponent<ISelectHandler>()->MayBeSelected() ? node : nullptr;
}

void BeginDrag(Pointer& pointer)
{
    auto* dragged = pointer.Dragged.Node();
    if (!dragged)
        return;

    const bool isAnotherNode = dragged != pointer.Pressed.Node();
    pointer.Event.IsDragging = true;
    pointer.Dragged.Send(&IDragHandler::OnBeginDrag, pointer.Event);
    if (!isAnotherNode)
        return;
    pointer.Event.MayClick = false;
    std::exchange(pointer.Pressed, {}).Send(&IPressHandler::OnPointerUp, pointer.Event);
}

// Follows the event's drag target, which a handler may have changed.
void FindDragged(Pointer& pointer)
{
    auto& event = pointer.Event;
    auto* dragged = IfFree(PointerTarget(event.DragTarget.Get()).Nearest<IDragHandler>(), pointer);
    event.DragTarget = dragged;
    if (dragged == pointer.Dragged.Node())
        return;

    pointer.Dragged = dragged;
    pointer.Dragged.Send(&IDragHandler::OnPotentialDrag, event);
    if (event.IsDragging)
        BeginDrag(pointer);
}

void Press(int id, MouseButton button, const Vector2& place)
{
    const PointerTarget hit = NodeAt(place);
    auto& pointer = pointers.emplace_back(Pointer{
        .Event = {.PointerId = id,
                  .Button = button,
                  .Position = place,
                  .PressPosition = place,
                  .Hit = hit.Node(),
                  .DragTarget = hit.Node()},
        .Place = place,
    });

    SetSelected(NearestToSelect(hit));
    pointer.Pressed = IfFree(NearestToPress(hit), pointer);
    pointer.Event.MayClick = !IsMeantForAnother(place);
    pointer.Pressed.Send(&IPressHandler::OnPointerDown, pointer.Event);
    FindDragged(pointer);
}

void CatchUp(Pointer& pointer)
{
    auto& event = pointer.Event;
    if (pointer.Place == event.Position)
        return;
    event.Delta = pointer.Place - event.Position;
    event.Position = pointer.Place;
    event.Hit = NodeAt(event.Position);

    // what has gone off must not be found again by its name in the event
    event.DragTarget = pointer.Dragged.Node();

    if (!event.IsDragging && distance(event.Position, event.PressPosition) >= DragDistance * Canvas::PixelsPerUnit())
        BeginDrag(pointer);
    if (event.IsDragging)
        pointer.Dragged.Send(&IDragHandler::OnDrag, event);

    if (auto* named = event.DragTarget.Get(); pointer.Dragged.Node() && named != pointer.Dragged.Node())
        FindDragged(pointer);
}

void End(Pointer& pointer)
{
    auto& event = pointer.Event;
    event.Hit = NodeAt(event.Position);
    const bool isOverPressed = NearestToPress(event.Hit.Get()) == pointer.Pressed.Node();
    if (pointer.Pressed.Node() && event.MayClick && isOverPressed)
        latestTap = {.Pressed = pointer.Pressed, .Place = event.Position, .End = Clock::Now()};

    pointer.Pressed.Send(&IPressHandler::OnPointerUp, event);
    if (event.MayClick && isOverPressed)
        pointer.Pressed.Send(&IClickHandler::OnPointerClick, event);
    if (event.IsDragging)
        pointer.Dragged.Send(&IDragHandler::OnEndDrag, event);

    pointers.erase(pointers.begin() + (&pointer - pointers.data()));
}

void Cancel(Pointer& pointer)
{
    pointer.Event.IsCancelled = true;
    pointer.Event.MayClick = false;
    End(pointer);
}

// The rest of a touch that was cancelled with the focus finds none.
Pointer* Find(int id)
{
    auto found = std::ranges::find(pointers, id, [](auto& pointer) { return pointer.Event.PointerId; });
    return found == pointers.end() ? nullptr : &*found;
}

void Move(int id, const Vector2& place)
{
    if (auto* pointer = Find(id))
        pointer->Place = place;
}

void Release(int id, const Vector2& place)
{
    if (auto* pointer = Find(id))
    {
        pointer->Place = place;
        CatchUp(*pointer);
        End(*pointer);
    }
}

void TurnWheel(const InputEvent& input)
{
    PointerEvent event{.PointerId = IdOf(MouseButton::Left),
                       .Position = input.Position,
                       .WheelSteps = input.Steps,
                       .Hit = NodeAt(input.Position)};
    PointerTarget(PointerTarget(event.Hit.Get()).Nearest<IWheelHandler>()).Send(&IWheelHandler::OnWheel, event);
}

void Hover(SceneNode* node)
{
    if (node == hovered.Node())
        return;
    std::exchange(hovered, node).Send(&IHoverHandler::OnHover, false);
    hovered.Send(&IHoverHandler::OnHover, true);
}

void Read(const InputEvent& input)
{
    const auto finger = static_cast<int>(input.Finger);

    using enum InputKind;
    switch (input.Kind)
    {
    case TouchBegan:
        return Press(finger, MouseButton::Left, input.Position);
    case TouchMoved:
        return Move(finger, input.Position);
    case TouchEnded:
        return Release(finger, input.Position);
    case TouchCancelled:
        if (auto* pointer = Find(finger))
            Cancel(*pointer);
        return;

    case MouseDown:
        return Press(IdOf(input.Button), input.Button, input.Position);
    case MouseMoved:
        for (auto button : {MouseButton::Left, MouseButton::Right, MouseButton::Middle})
            Move(IdOf(button), input.Position);
        return;
    case MouseUp:
        return Release(IdOf(input.Button), input.Position);
    case Wheel:
        return TurnWheel(input);

    case FocusLost:
        while (!pointers.empty())
            Cancel(pointers.front());
        return Hover(nullptr);

    case KeyDown:
    case KeyUp:
    case Character:
        return;
    }
}

void RunStep()
{
    bool hasMouseStirred = false;
    for (auto& input : Input::Events())
    {
        Read(input);
        hasMouseStirred |= input.Kind == InputKind::MouseMoved || input.Kind == InputKind::MouseUp;
    }
    for (auto& pointer : pointers)
        CatchUp(pointer);
    if (hasMouseStirred)
        Hover(PointerTarget(NodeAt(Input::MousePosition())).Nearest<IHoverHandler>());
}

}

void Start()
{
    pointers.clear();
    latestTap = {};
    selected = hovered = {};
    SetStepWork(StepKind::PointerEvents, &RunStep);
}

bool IsMeantForAnother(const Vector2& place)
{
    return Clock::Now() < latestTap.End + DoubleTapPause &&
           distance(place, latestTap.Place) < DoubleTapDistance * Canvas::PixelsPerUnit() &&
           NearestToPress(NodeAt(place)) != latestTap.Pressed.Node();
}

Ref<SceneNode> Selected() { return selected.Node(); }

void SetSelected(SceneNode* node)
{
    if (node == selected.Node())
        return;

    const PointerTarget next = node;
    std::exchange(selected, {}).Send(&ISelectHandler::OnDeselect);

    // a listener has made its own choice
    if (selected.Node())
        return;
    selected = next;
    next.Send(&ISelectHandler::OnSelect);
}

}
