#pragma once

#include "engine/base/vectors.h"

#include <cstdint>

namespace Lib::Engine
{

// Equally distributed 64-bit numbers; the algorithm is part of the contract, so that one seed always gives one
// sequence.
struct RandomState
{
    uint64_t Value = 0;

    uint64_t Next();
    double NextDouble();
};

// A sequence of its own, the same for the same seed on every machine.
class RandomStream
{
public:
    explicit RandomStream(int64_t seed) : _state{static_cast<uint64_t>(seed)} {}

    // in [0, 2^31 - 1)
    int32_t Next();

    // in [a, b), and a when a = b; a > b is an OutOfRangeError
    int32_t Next(int32_t a, int32_t b);

    // in [0, 1)
    double NextDouble() { return _state.NextDouble(); }

private:
    RandomState _state;
};

// The random numbers of the main thread, seeded from the system.
struct Random
{
    // in [0, 1], both ends possible
    static float Float();

    // in [a, b], both ends possible
    static float Float(float a, float b);

    // in [a, b), and a when a = b
    static int32_t Int(int32_t a, int32_t b);

    // uniform in the disc of radius 1
    static Vector2 InsideUnitCircle();

    // Only tests need a known sequence.
    static void Reseed(uint64_t seed);
};

}
