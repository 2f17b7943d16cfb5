#pragma once

// The one window of a process in the mode Window. From its opening on, its OpenGL ES 3.0 context is current on the main
// thread. Framebuffer 0 is its picture, of the size of Screen, with 24 bits of depth and 8 of stencil.

namespace Lib::Engine::Window
{

// For StartGraphicsMode. Throws a DeviceError.
void Open();

// Looks up a function of the context; none when the driver lacks it.
void* GlFunction(const char* name);

// Shows what was drawn. Waits for the display where that is possible and the vertical-sync count asks for it.
void Swap();

// False without a window.
bool IsMinimised();

// Hands on what happened since the last call: input to its queue, the size to Screen, focus and closing to the
// application. Does nothing without a window.
void ReadEvents();

}
