/*
 * Holds a rectangle as a position and a size, compared exactly.
 */
#pragma once

namespace Lib::Engine
{

struct Rect
{
    float X = 0;
    float Y = 0;
    float Width = 0;
    float Height = 0;

    bool operator==(const Rect&) const = default;
};

}
