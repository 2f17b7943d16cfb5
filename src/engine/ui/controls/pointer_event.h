#pragma once

#include "engine/assets/ref.h"
#include "engine/base/vectors.h"
#include "engine/input/key.h"

// What components implement to hear of fingers and the mouse. An event goes to the nearest node, from the topmost hit
// upward, that handles its kind, and there to every handler that is on.
//
//   press              the selection changes; down; potential drag
//   moved by 14 units  begin drag, then drag in each frame with movement. If the drag target is another node than the
//                      pressed one, that one gets up now and loses its click
//   release            up, then click, then end drag. Aiming sticks fire at "up" with what "end drag" resets
//   cancelled          up and end drag, no click

namespace Lib::Engine
{

class Component;
class SceneNode;

// One pointer: a finger, or a button of the mouse. All events of a press get the same object.
struct PointerEvent
{
    int PointerId = 0;                      // the finger's id; the mouse's buttons are -1, -2 and -3
    MouseButton Button = MouseButton::Left; // that of fingers too

    // in pixels from the bottom left
    Vector2 Position{0, 0};
    Vector2 Delta{0, 0}; // since its event before
    Vector2 PressPosition{0, 0};

    Vector2 WheelSteps{0, 0}; // x to the right, y away from the player

    Ref<SceneNode> Hit{}; // the topmost one under it now
    bool IsDragging = false;
    bool IsCancelled = false; // by the system: the player has not let go

    // Handlers may change these two. The drag goes to the nearest drag handler from the new node upward, which first
    // gets potential drag and begin drag; the one before gets nothing more.
    Ref<SceneNode> DragTarget{};
    bool MayClick = true;

    // a finger, or the mouse's left button
    bool IsMain() const { return Button == MouseButton::Left; }
};

// The pressed node keeps its pointer when the finger leaves it.
class IPressHandler
{
public:
    virtual void OnPointerDown(PointerEvent& event) = 0;
    virtual void OnPointerUp(PointerEvent&) {}

protected:
    ~IPressHandler() = default;
};

// Pressed and released over the same node. A press handler below it takes the press for itself.
class IClickHandler
{
public:
    virtual void OnPointerClick(PointerEvent& event) = 0;

protected:
    ~IClickHandler() = default;
};

class IDragHandler
{
public:
    virtual void OnPotentialDrag(PointerEvent&) {}
    virtual void OnBeginDrag(PointerEvent&) {}
    virtual void OnDrag(PointerEvent&) {}
    virtual void OnEndDrag(PointerEvent&) {}

protected:
    ~IDragHandler() = default;
};

class IWheelHandler
{
public:
    virtual void OnWheel(PointerEvent& event) = 0;

protected:
    ~IWheelHandler() = default;
};

// The mouse came or went. Fingers don't hover.
class IHoverHandler
{
public:
    virtual void OnHover(bool isOver) = 0;

protected:
    ~IHoverHandler() = default;
};

// One node at most is selected: the one that was pressed last.
class ISelectHandler
{
public:
    // If not, a press on it selects nothing.
    virtual bool MayBeSelected() const { return true; }

    virtual void OnSelect() = 0;
    virtual void OnDeselect() = 0;

protected:
    ~ISelectHandler() = default;
};

// It waits for pointers, which reach it only through a graphic that takes hits, on its node or below. A slider that is
// not interactable doesn't: it is a bar.
bool NeedsHits(Component& component);

}
