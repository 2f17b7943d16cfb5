#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

namespace Lib::Engine
{

// Places on the keyboard, named after what the US layout prints there: W is the same key on a Russian one.
// clang-format off
enum class Key : std::uint8_t
{
    None,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9, Digit0,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Space, Enter, Backspace, Delete, Tab, BackQuote,
    Escape, // also a phone's back key
    Left, Right, Up, Down, Home, End, PageUp, PageDown,
    LeftShift, RightShift, LeftControl, RightControl, LeftAlt, RightAlt,
};
// clang-format on

void Describe(EnumBuilder<Key>& values);

enum class MouseButton : std::uint8_t
{
    Left,
    Right,
    Middle
};

}
