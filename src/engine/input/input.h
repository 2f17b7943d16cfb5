#pragma once

#include "engine/input/input_event.h"

#include <span>
#include <string_view>

// What the player does. All of it enters through one queue, from the window or from a test. The queue is read in the
// step SystemEvents, and what was read holds for the whole frame, in every fixed step too. Main thread.

namespace Lib::Engine
{

enum class TouchPhase : std::uint8_t
{
    Began,
    Moved,
    Held,
    Ended,
    Cancelled
};

// Shows Began for one frame, at the place where the finger came down, and its end in a later one, however short it was.
// A touch is never also a press of the mouse.
struct Touch
{
    int FingerId; // the lowest number that was free
    Vector2 Position;
    Vector2 Delta; // since the frame before
    TouchPhase Phase;
};

struct Input
{
    static constexpr int MostTouches = 10;

    static void Queue(const InputEvent& event);

    // one event for each character of a UTF-8 text
    static void QueueText(std::string_view text);

    // The frame's events in their order. Those that make no sense are left out, as the release of what wasn't held.
    static std::span<const InputEvent> Events();

    // the oldest first
    static std::span<const Touch> Touches();

    // Down and up within one frame report both. A key's repeats are no new presses.
    static bool IsHeld(Key key);
    static bool WentDown(Key key);
    static bool WentUp(Key key);

    static bool IsHeld(MouseButton button);
    static bool WentDown(MouseButton button);
    static bool WentUp(MouseButton button);
    static Vector2 MousePosition();

    // By the names of the InputMap. An unknown one throws an ArgumentError.
    static bool IsHeld(std::string_view button);
    static bool WentDown(std::string_view button);
    static float Axis(std::string_view axis); // -1, 0 or 1

    static bool IsEnteringText();

    // Begins a frame.
    static void ReadQueue();

    // Nothing is queued or held. Tests begin with it.
    static void Reset();
};

// Takes the keyboard for as long as it lives: from the next frame on, keys and characters reach only the newest entry.
// For all other readers the keys are let go.
class TextEntry
{
public:
    TextEntry();
    ~TextEntry();

    TextEntry(const TextEntry&) = delete;
    TextEntry& operator=(const TextEntry&) = delete;

    // the frame's KeyDown, repeats included, KeyUp and Character
    std::span<const InputEvent> Events() const;
};

}
