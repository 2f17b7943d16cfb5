#pragma once

#include "engine/base/vectors.h"

union SDL_Event;

namespace Lib::Engine
{

// Puts what the window says of keys, mouse and fingers into the input queue, and ignores all other events. `windowSize`
// is in the units of the mouse, which on dense displays are larger than pixels.
void QueueWindowInput(const SDL_Event& event, Vector2 windowSize);

}
