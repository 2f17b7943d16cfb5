#pragma once

#include "engine/base/vectors.h"

#include <cmath>
#include <cstdint>

// Angles are radians unless a name says degrees. Random numbers come from the process-wide generator.
namespace Lib::Engine::Mathematics
{

struct MathExtension
{
    static bool ApproximatelyEqualTo(float value, float otherValue, float acceptableDifference)
    {
        return acceptableDifference >= std::abs(value - otherValue);
    }

    // down to a multiple of the step
    static float FloorTo(float value, float step) { return std::floor(value / step) * step; }

    // Turns a vector of the battle plane, from +y towards +x.
    static Vector2 Rotate(Vector2 vec, float radians);

    // from the battle plane into the scene
    static Vector3 To3D(Vector2 position) { return {position.x, 0, position.y}; }

    // Zero has no direction to be lengthened in, so it stays zero.
    static Vector2 ClampLength(Vector2 vec, float minLength, float maxLength);

    // Takes a random number in every case.
    static Vector2 NormalizeOrRandom(Vector2 direction);
    static Vector2 RandomOnUnitCircle();

    // Half of the arc lies on each side of the direction. Without a direction it is the whole circle.
    static Vector2 RandomOnUnitArc(Vector2 direction, float arcLengthDegrees);

    // both ends possible
    static float RandomInRange(Vector2 rangeMinMax);

    // normally distributed
    static float RandomNormal(float mean, float deviation);

    static float Cross2d(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }

    // Degrees; 360 and its multiples above stay 360.
    static void ToAngleFrom0To360(float& angle);

    // Maps 0 to 0, xOld to xNew and 1 to 1, linear in between.
    static float Remap01Range(float x, float xOld, float xNew)
    {
        return x < xOld ? x / xOld * xNew : (x - xOld) * (1 - xNew) / (1 - xOld) + xNew;
    }

    // where x lies between min and max, which must differ
    static float Fraction(float x, float min, float max) { return (x - min) / (max - min); }

    // The remainder with the sign of i; 0 when i is 0.
    static std::int32_t SafeMod(std::int32_t x, std::int32_t i);

    // Whether a ray, or a circle if the radius isn't zero, meets no collider of these layers.
    static bool IsLineOfSightClear(Vector2 position, float distance, Vector2 direction, float castRadius,
                                   std::int32_t layerMask);
};

}
