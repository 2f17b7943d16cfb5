#pragma once

#include "engine/base/random.h"
#include "tools/level/outline.h"

#include <cstdint>
#include <string_view>

// All chance of a map comes from its seed, the name of a rule and a place. No numbers are handed on from one thing to
// the next, so a change here leaves all that is elsewhere as it was.

namespace App::Level
{

class Dice
{
public:
    Dice(std::int32_t seed, std::string_view name);

    // Dice of their own, which don't depend on what these have rolled.
    Dice For(std::int32_t a, std::int32_t b = 0) const;
    Dice For(Vector2 point) const;

    // in [0, 1)
    float Share() { return float(_state.Next() >> 40) / (1 << 24); }
    float Between(float from, float to) { return from + (to - from) * Share(); }

    // both ends included
    int Whole(int from, int to) { return from + int(_state.Next() % std::uint64_t(to - from + 1)); }

    Vector2 InCircle(float radius);

    // Rolling hills between -1 and 1, about `size` apart.
    float Noise(Vector2 point, float size) const;

private:
    explicit Dice(std::uint64_t key) : _key(key), _state{key} {}

    float SmoothNoise(Vector2 point) const;

    std::uint64_t _key;
    Lib::Engine::RandomState _state;
};

// The same on every machine.
std::uint64_t HashOf(std::string_view text, std::uint64_t before = 14695981039346656037u);

}
