#pragma once

#include "engine/render/texture.h"

#include <optional>
#include <vector>

namespace Lib::Art
{

// What a camera saw: premultiplied, the bottom row first.
struct Shot
{
    int Width = 0;
    int Height = 0;
    std::vector<Engine::Color32> Pixels{};

    // the smallest area that holds all that isn't clear
    std::optional<Engine::PixelArea> Covered() const;

    // Lays the dark edge of the interface's icons round and behind it.
    void AddEdge(float pixels);

    // Each pixel is the mean of four.
    Shot Halved() const;
};

}
