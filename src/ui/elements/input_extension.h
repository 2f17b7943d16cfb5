#pragma once

#include "engine/input/input.h"

#include <algorithm>

namespace Lib::Engine::UI
{

struct InputExtension
{
    // False, and an empty touch, when that finger is not down.
    static bool TryGetTouch(int fingerId, Touch& touch)
    {
        const auto touches = Input::Touches();
        const auto found = std::ranges::find(touches, fingerId, &Touch::FingerId);
        touch = found != touches.end() ? *found : Touch{};
        return found != touches.end();
    }
};

}
