#pragma once

#include "engine/base/vectors.h"
#include "engine/input/key.h"

#include <cstdint>

namespace Lib::Engine
{

enum class InputKind : std::uint8_t
{
    KeyDown,        // Key, IsRepeat
    KeyUp,          // Key
    Character,      // Character
    MouseDown,      // Button, Position
    MouseUp,        // Button, Position
    MouseMoved,     // Position
    Wheel,          // Steps
    TouchBegan,     // Finger, Position
    TouchMoved,     // Finger, Position
    TouchEnded,     // Finger, Position
    TouchCancelled, // Finger
    FocusLost       // stands for the release of all keys and buttons, none of which is a click
};

// One thing that the player did. Its kind tells which members the sender fills in.
struct InputEvent
{
    InputKind Kind;
    Engine::Key Key = Key::None;
    bool IsRepeat = false;
    char32_t Character = 0;
    MouseButton Button = MouseButton::Left;

    // In the queue any number that tells the fingers apart; among a frame's events the id of the touch.
    std::int64_t Finger = 0;

    Vector2 Position{0, 0}; // pixels from the bottom left
    Vector2 Steps{0, 0};    // of the wheel: x to the right, y away from the player

    // Filled in when the queue is read, like the position of the wheel and of a cancelled touch.
    bool IsShiftHeld = false;
    bool IsControlHeld = false; // without Alt: both are AltGr, which types
};

}
