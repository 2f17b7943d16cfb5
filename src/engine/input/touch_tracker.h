#pragma once

#include "engine/input/input.h"

#include <optional>
#include <vector>

namespace Lib::Engine
{

// Turns what a screen says of fingers, under numbers of its own, into the touches of a frame.
class TouchTracker
{
public:
    // Touches that ended go, the others are held.
    void BeginFrame();

    // Gives the event the id and place of its touch. False for one that concerns no touch.
    bool Take(InputEvent& event);

    bool HasJustBegun(std::int64_t finger) const;

    // the screen's numbers of all touches
    std::span<const std::int64_t> Fingers() const { return _fingers; }

    std::span<const Touch> All() const { return _touches; }

private:
    std::optional<std::size_t> FindDown(std::int64_t finger) const;
    bool Begin(InputEvent& event);

    // side by side
    std::vector<Touch> _touches;
    std::vector<std::int64_t> _fingers;
};

}
