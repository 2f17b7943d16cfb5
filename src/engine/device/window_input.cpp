#include "engine/device/window_input.h"

#include "engine/device/screen.h"
#include "engine/device/sdl.h"
#include "engine/input/input.h"

#include <utility>

namespace Lib::Engine
{
namespace
{

Key KeyAt(SDL_Scancode place)
{
    // runs of places that have the same order in both lists
    constexpr struct
    {
        SDL_Scancode Place;
        Key First;
        int Count = 1;
    } runs[] = {
        {SDL_SCANCODE_A, Key::A, 26},
        {SDL_SCANCODE_1, Key::Digit1, 10},
        {SDL_SCANCODE_F1, Key::F1, 12},
        {SDL_SCANCODE_SPACE, Key::Space},
        {SDL_SCANCODE_RETURN, Key::Enter},
        {SDL_SCANCODE_KP_ENTER, Key::Enter},
        {SDL_SCANCODE_BACKSPACE, Key::Backspace},
        {SDL_SCANCODE_DELETE, Key::Delete},
        {SDL_SCANCODE_TAB, Key::Tab},
        {SDL_SCANCODE_GRAVE, Key::BackQuote},
        {SDL_SCANCODE_ESCAPE, Key::Escape},
        {SDL_SCANCODE_AC_BACK, Key::Escape},
        {SDL_SCANCODE_LEFT, Key::Left},
        {SDL_SCANCODE_RIGHT, Key::Right},
        {SDL_SCANCODE_UP, Key::Up},
        {SDL_SCANCODE_DOWN, Key::Down},
        {SDL_SCANCODE_HOME, Key::Home},
        {SDL_SCANCODE_END, Key::End},
        {SDL_SCANCODE_PAGEUP, Key::PageUp},
        {SDL_SCANCODE_PAGEDOWN, Key::PageDown},
        {SDL_SCANCODE_LSHIFT, Key::LeftShift},
        {SDL_SCANCODE_RSHIFT, Key::RightShift},
        {SDL_SCANCODE_LCTRL, Key::LeftControl},
        {SDL_SCANCODE_RCTRL, Key::RightControl},
        {SDL_SCANCODE_LALT, Key::LeftAlt},
        {SDL_SCANCODE_RALT, Key::RightAlt},
    };
    for (auto& run : runs)
        if (place >= run.Place && place < run.Place + run.Count)
            return Key(std::to_underlying(run.First) + (place - run.Place));
    return Key::None;
}

// The game's keys go by their places. In a text only commands have letters, as ctrl+V: those go by what is printed.
Key KeyOf(const SDL_Keysym& key)
{
    const bool isLetter = key.sym >= SDLK_a && key.sym <= SDLK_z;
    return isLetter && Input::IsEnteringText() ? Key(std::to_underlying(Key::A) + (key.sym - SDLK_a))
                                               : KeyAt(key.scancode);
}

// from shares of the window, counted from its top left
Vector2 ToScreen(Vector2 shares) { return {shares.x * Screen::Width, (1 - shares.y) * Screen::Height}; }

// the middle of the pixel, so that none lies on the screen's rim
Vector2 MouseToScreen(int x, int y, Vector2 windowSize) { return ToScreen((Vector2(x, y) + 0.5f) / windowSize); }

void QueueKey(InputKind kind, const SDL_KeyboardEvent& event)
{
    if (const auto key = KeyOf(event.keysym); key != Key::None)
        Input::Queue({.Kind = kind, .Key = key, .IsRepeat = event.repeat != 0});
}

void QueueButton(InputKind kind, const SDL_MouseButtonEvent& event, Vector2 windowSize)
{
    if (event.button > SDL_BUTTON_RIGHT)
        return;
    const auto button = event.button == SDL_BUTTON_LEFT    ? MouseButton::Left
                        : event.button == SDL_BUTTON_RIGHT ? MouseButton::Right
                                                           : MouseButton::Middle;
    Input::Queue({.Kind = kind, .Button = button, .Position = MouseToScreen(event.x, event.y, windowSize)});
}

void QueueTouch(InputKind kind, const SDL_TouchFingerEvent& event)
{
    Input::Queue({.Kind = kind, .Finger = event.fingerId, .Position = ToScreen({event.x, event.y})});
}

}

void QueueWindowInput(const SDL_Event& event, Vector2 windowSize)
{
    using enum InputKind;
    switch (event.type)
    {
    case SDL_KEYDOWN:
        return QueueKey(KeyDown, event.key);
    case SDL_KEYUP:
        return QueueKey(KeyUp, event.key);
    case SDL_TEXTINPUT:
        return Input::QueueText(event.text.text);
    case SDL_MOUSEBUTTONDOWN:
        return QueueButton(MouseDown, event.button, windowSize);
    case SDL_MOUSEBUTTONUP:
        return QueueButton(MouseUp, event.button, windowSize);
    case SDL_MOUSEMOTION:
        return Input::Queue(
            {.Kind = MouseMoved, .Position = MouseToScreen(event.motion.x, event.motion.y, windowSize)});
    case SDL_MOUSEWHEEL:
        return Input::Queue({.Kind = Wheel, .Steps = {event.wheel.preciseX, event.wheel.preciseY}});
    case SDL_FINGERDOWN:
        return QueueTouch(TouchBegan, event.tfinger);
    case SDL_FINGERMOTION:
        return QueueTouch(TouchMoved, event.tfinger);
    case SDL_FINGERUP:
        return QueueTouch(TouchEnded, event.tfinger);
    }
}

}
