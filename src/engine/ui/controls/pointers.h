#pragma once

#include "engine/ui/controls/pointer_event.h"

// Turns the frame's input into the events of pointer_event.h. FindHits tells all that lies under a point.
//
// A node serves one pointer at a time, so two fingers on "Buy" buy once. Different nodes work at once.
//
// The second tap of a double tap clicks only what took the first one: that may have made room for something else.

namespace Lib::Engine::Pointers
{

// how far a pointer moves before it drags, in units
inline constexpr float DragDistance = 14;

// Puts the step into the frame. Nothing is pressed or selected then.
void Start();

// Whether a press at this pixel would belong to a double tap on something that is there no more.
bool IsMeantForAnother(const Vector2& place);

// None once it has gone off.
Ref<SceneNode> Selected();

// Tells the one before, then the new one.
void SetSelected(SceneNode* node);

}
