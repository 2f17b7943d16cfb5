#pragma once

namespace Lib::Engine
{

// What a process has to show things with. Chosen once, at its start.
enum class GraphicsMode
{
    None,      // all classes load, copy and keep their values; nothing is culled, drawn or mixed
    OffScreen, // pictures of any size without a display; sound is mixed only on request
    Window
};

// None until a mode is started.
GraphicsMode CurrentGraphicsMode();

// Gives the screen its first size, opens the window if the mode has one, and has input read in the step SystemEvents.
// In None no payload is read from now on. Throws a DeviceError.
void StartGraphicsMode(GraphicsMode mode);

// Whether this frame's picture is to be drawn: not without graphics, in a minimised window, or while it is left out.
// Culling and drawing at once go on in the last two cases.
bool IsFrameDrawn();

// For programs that want only some of their frames as pictures.
void LeaveOutDrawing(bool isLeftOut);

}
