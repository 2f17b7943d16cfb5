/*
 * Keeps a caret and its selection as two places that may stand in either order: Position 5 and
 * Anchor 2 give First 2, End 5 and Length 3.
 */
#pragma once

#include <algorithm>
#include <cstddef>

namespace Lib::Engine
{

// Places between characters. The selection lies between the two.
struct TextCaret
{
    std::size_t Position = 0;
    std::size_t Anchor = 0;

    std::size_t First() const { return std::min(Position, Anchor); }
    std::size_t End() const { return std::max(Position, Anchor); }
    std::size_t Length() const { return End() - First(); }
    bool Selects() const { return Position != Anchor; }

    bool operator==(const TextCaret&) const = default;
};

}
