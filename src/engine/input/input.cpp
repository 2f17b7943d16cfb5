/*
 * Turns queued events into the state that the game reads for one frame. ReadQueue clears what
 * lasts a single frame, picks the newest TextEntry as reader and passes each event through Read to
 * the handler for keyboard, mouse or touch. The handlers update what is held and drop events that
 * don't fit it. While there is a reader, keyboard events go to Typed instead of Events.
 */
#include "engine/input/input.h"

#include "engine/base/text.h"
#include "engine/input/input_map.h"
#include "engine/input/touch_tracker.h"

#include <algorithm>
#include <bitset>
#include <utility>
#include <vector>

namespace Lib::Engine
{
namespace
{

// Of keys or of mouse buttons.
template <class Button>
struct Presses
{
    // Held lasts until the release, Down and Up for one frame. A button's underlying value is its
    // bit and must stay below 256, as operator[] checks no range.
    std::bitset<256> Held, Down, Up;

    void BeginFrame() { Down = Up = {}; }

    // Both answer whether anything changed.
    bool Press(Button button)
    {
        const auto bit = std::to_underlying(button);
        if (Held[bit])
            return false;
        Held[bit] = Down[bit] = true;
        return true;
    }

    bool Release(Button button)
    {
        const auto bit = std::to_underlying(button);
        if (!Held[bit])
            return false;
        Held[bit] = false;
        Up[bit] = true;
        return true;
    }

    // Adds to Up, so that releases from earlier in the frame still show.
    void ReleaseAll() { Up |= std::exchange(Held, {}); }
};

struct InputState
{
    // Filled while Reading is worked off, so a handler can queue for the next frame without
    // disturbing that loop.
    std::vector<InputEvent> Queue;
    std::vector<InputEvent> Reading;
    std::vector<InputEvent> Events;

    // Only Held is of use here, since ReadQueue begins no frame for it.
    Presses<Key> Keyboard; // as it is, whoever reads it
    Presses<Key> Keys;     // as the game sees it
    Presses<MouseButton> Buttons;
    Vector2 MousePosition{0, 0};
    TouchTracker Touches;

    std::vector<const TextEntry*> Entries;
    const TextEntry* Reader = nullptr; // of this frame's keys
    std::vector<InputEvent> Typed;
};

// Never ends: entries may outlive everything else.
InputState& state = *new InputState;

bool IsEitherHeld(Key left, Key right)
{
    // Asks Keyboard, because Keys is let go while a text is entered and would lose Shift.
    return state.Keyboard.Held[std::to_underlying(left)] || state.Keyboard.Held[std::to_underlying(right)];
}

// Whether the game is to hear of it. It didn't see the press of a key that ended a text, so it gets nothing of that
// key.
bool TakeGameKey(const InputEvent& event)
{
    if (event.Kind == InputKind::KeyUp)
        return state.Keys.Release(event.Key);
    if (event.Kind == InputKind::KeyDown)
        return event.IsRepeat ? Input::IsHeld(event.Key) : state.Keys.Press(event.Key);
    return true;
}

void ReadKeyboard(const InputEvent& event)
{
    if (event.Kind == InputKind::KeyDown)
        state.Keyboard.Press(event.Key);
    if (event.Kind == InputKind::KeyUp)
        state.Keyboard.Release(event.Key);

    if (state.Reader)
        state.Typed.push_back(event);
    else if (TakeGameKey(event))
        state.Events.push_back(event);
}

void ReadMouse(InputEvent event)
{
    // A wheel event brings no position; without this the next line would move the mouse to 0, 0.
    if (event.Kind == InputKind::Wheel)
        event.Position = state.MousePosition;
    state.MousePosition = event.Position;

    // A press of a held button is dropped, but its position has already counted.
    if (event.Kind == InputKind::MouseDown && !state.Buttons.Press(event.Button))
        return;
    if (event.Kind == InputKind::MouseUp && !state.Buttons.Release(event.Button))
        return;
    state.Events.push_back(event);
}

void ReadTouch(InputEvent event)
{
    // what follows a touch's first event belongs to the next frame
    if (state.Touches.HasJustBegun(event.Finger))
        state.Queue.push_back(event);
    else if (state.Touches.Take(event))
        state.Events.push_back(event);
}

// Whatever was held shows as Up, yet no KeyUp or MouseUp is made: FocusLost stands for them all,
// and goes to Events even while a text is entered. A touch that began in this frame gets its
// cancellation in the next.
void LetGo(const InputEvent& event)
{
    state.Keyboard.ReleaseAll();
    state.Keys.ReleaseAll();
    state.Buttons.ReleaseAll();
    state.Events.push_back(event);
    for (auto finger : state.Touches.Fingers())
        ReadTouch({.Kind = InputKind::TouchCancelled, .Finger = finger});
}

void Read(InputEvent event)
{
    // Taken before the event itself counts, so with one Shift key its press lacks the flag and its
    // release has it.
    event.IsShiftHeld = IsEitherHeld(Key::LeftShift, Key::RightShift);
    event.IsControlHeld =
        IsEitherHeld(Key::LeftControl, Key::RightControl) && !IsEitherHeld(Key::LeftAlt, Key::RightAlt);

    using enum InputKind;
    switch (event.Kind)
    {
    case KeyDown:
    case KeyUp:
    case Character:
        return ReadKeyboard(event);
    case MouseDown:
    case MouseUp:
    case MouseMoved:
    case Wheel:
        return ReadMouse(event);
    case TouchBegan:
    case TouchMoved:
    case TouchEnded:
    case TouchCancelled:
        return ReadTouch(event);
    case FocusLost:
        return LetGo(event);
    }
}

bool Any(const std::vector<Key>& keys, bool (*question)(Key)) { return std::ranges::any_of(keys, question); }

}

void Input::Queue(const InputEvent& event) { state.Queue.push_back(event); }

void Input::QueueText(std::string_view text)
{
    // ReadCharacter has to move position on, as the loop doesn't.
    for (std::size_t position = 0; position < text.size();)
        Queue({.Kind = InputKind::Character, .Character = ReadCharacter(text, position)});
}

void Input::ReadQueue()
{
    // Ends the spans that Events() handed out in the frame before.
    state.Events.clear();
    state.Typed.clear();
    state.Keys.BeginFrame();
    state.Buttons.BeginFrame();
    state.Touches.BeginFrame();

    // Fixed for the whole frame: an entry made later in it has to wait for the next.
    state.Reader = IsEnteringText() ? state.Entries.back() : nullptr;
    // Comes after BeginFrame, which would otherwise wipe the Up that tells the game its keys were
    // let go.
    if (state.Reader)
        state.Keys.ReleaseAll();

    std::swap(state.Queue, state.Reading);
    for (auto& event : state.Reading)
        Read(event);
    state.Reading.clear();
}

void Input::Reset()
{
    // Entries that still live must stay registered, so they outlast the reset; the next ReadQueue
    // picks the reader again.
    auto entries = std::move(state.Entries);
    state = {};
    state.Entries = std::move(entries);
}

std::span<const InputEvent> Input::Events() { return state.Events; }
std::span<const Touch> Input::Touches() { return state.Touches.All(); }

bool Input::IsHeld(Key key) { return state.Keys.Held[std::to_underlying(key)]; }
bool Input::WentDown(Key key) { return state.Keys.Down[std::to_underlying(key)]; }
bool Input::WentUp(Key key) { return state.Keys.Up[std::to_underlying(key)]; }

bool Input::IsHeld(MouseButton button) { return state.Buttons.Held[std::to_underlying(button)]; }
bool Input::WentDown(MouseButton button) { return state.Buttons.Down[std::to_underlying(button)]; }
bool Input::WentUp(MouseButton button) { return state.Buttons.Up[std::to_underlying(button)]; }
Vector2 Input::MousePosition() { return state.MousePosition; }

bool Input::IsHeld(std::string_view button) { return Any(InputMap::FindButton(button).Keys, IsHeld); }
// True also when a second key of the button goes down while the first is held.
bool Input::WentDown(std::string_view button) { return Any(InputMap::FindButton(button).Keys, WentDown); }

float Input::Axis(std::string_view axis)
{
    auto& keys = InputMap::FindAxis(axis);
    // Opposite keys cancel out: 1 - 1 gives 0.
    return float(Any(keys.Positive, IsHeld)) - float(Any(keys.Negative, IsHeld));
}

bool Input::IsEnteringText() { return !state.Entries.empty(); }

TextEntry::TextEntry() { state.Entries.push_back(this); }

TextEntry::~TextEntry()
{
    std::erase(state.Entries, this);
    // The rest of the frame then has no reader, and a new entry at the same address can't pass for
    // this one.
    if (state.Reader == this)
        state.Reader = nullptr;
}

std::span<const InputEvent> TextEntry::Events() const
{
    // Older entries and those made during this frame get nothing.
    if (state.Reader != this)
        return {};
    return state.Typed;
}

}
