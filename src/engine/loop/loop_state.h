#pragma once

#include "engine/loop/frame_loop.h"

// What the parts of the loop need of each other, and nobody else.

namespace Lib::Engine
{

// The installed work of a kind, then the loop's own.
void RunStepWork(StepKind kind);

// Focus and pause as reported since the last frame.
void RaiseApplicationEvents();

// Paused, and no window has come back since.
bool StaysPaused();

void ResetApplication();

}
