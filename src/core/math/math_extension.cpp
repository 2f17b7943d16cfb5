/*
 * Turns, clamps and draws vectors, folds angles and integers into a range, and asks the main 2D
 * collision scene for a free line of sight. The methods keep no state of their own, but the random
 * ones advance the shared generator, so the number and order of their calls affect later draws.
 */
#include "core/math/math_extension.h"

#include "core/math/vector_extension.h"
#include "engine/base/random.h"
#include "engine/physics2d/collision_scene2d.h"

#include <glm/trigonometric.hpp>

#include <algorithm>

namespace Lib::Engine::Mathematics
{

namespace
{

constexpr float FullTurn = 6.2831855f;

// the smallest draw above 0, whose logarithm is finite
constexpr float SmallestDraw = 1.0f / ((1 << 24) - 1);

}

Vector2 MathExtension::Rotate(Vector2 vec, float radians)
{
    auto s = static_cast<float>(std::sin(static_cast<double>(radians)));
    auto c = static_cast<float>(std::cos(static_cast<double>(radians)));
    return {vec.x * c + vec.y * s, vec.y * c - vec.x * s};
}

Vector2 MathExtension::ClampLength(Vector2 vec, float minLength, float maxLength)
{
    float length = glm::length(vec);
    // The minimum is tested first and so wins if it exceeds the maximum. With a minimum of 10, (3,
    // 4) becomes (6, 8).
    if (minLength > length)
        return VectorExtension::IsApproximatelyZero(length) ? Vector2(0, 0) : vec / length * minLength;
    if (maxLength < length)
        return vec / length * maxLength;
    return vec;
}

Vector2 MathExtension::NormalizeOrRandom(Vector2 direction)
{
    // Drawn before the direction is looked at, so the generator advances equally whether or not
    // the fallback is used.
    auto random = RandomOnUnitCircle();
    return VectorExtension::NormalizeSafely(direction, random);
}

Vector2 MathExtension::RandomOnUnitCircle()
{
    float angle = Random::Float(0, FullTurn);
    return VectorExtension::NormalizeSafely({std::sin(angle), std::cos(angle)}, {0, 0});
}

Vector2 MathExtension::RandomOnUnitArc(Vector2 direction, float arcLengthDegrees)
{
    auto normal = VectorExtension::NormalizeSafely(direction, {0, 0});
    if (normal == Vector2(0, 0))
        return RandomOnUnitCircle();

    // The angle is counted from +x towards +y: direction (0, 1) gives 90, and an arc of 90 degrees
    // then draws from 45 to 135.
    auto middle =
        glm::degrees(static_cast<float>(std::atan2(static_cast<double>(normal.y), static_cast<double>(normal.x))));
    float degrees = Random::Float(middle - arcLengthDegrees / 2, middle + arcLengthDegrees / 2);
    double radians = glm::radians(degrees);
    return {std::cos(radians), std::sin(radians)};
}

float MathExtension::RandomInRange(Vector2 rangeMinMax) { return Random::Float(rangeMinMax.x, rangeMinMax.y); }

float MathExtension::RandomNormal(float mean, float deviation)
{
    float u1 = std::max(Random::Float(), SmallestDraw);
    float u2 = Random::Float();
    // The Box-Muller transform: u1 gives the distance from the mean, u2 the angle whose cosine
    // spreads it to both sides.
    return std::sqrt(-2 * std::log(u1)) * std::cos(u2 * FullTurn) * deviation + mean;
}

void MathExtension::ToAngleFrom0To360(float& angle)
{
    // An infinite angle has no remainder, so it becomes 0. NaN fails every comparison here and
    // passes through unchanged.
    if (std::isinf(angle))
        angle = 0;

    if (angle > 360)
    {
        angle = std::fmod(angle, 360.0f);
        if (angle == 0)
            angle = 360;
    }
    else if (angle < 0)
    {
        angle = std::fmod(angle, 360.0f);
        // The remainder keeps the sign of the angle: -450 leaves -90, which becomes 270, while
        // -360 leaves zero.
        if (angle < 0)
            angle += 360;
    }
}

std::int32_t MathExtension::SafeMod(std::int32_t x, std::int32_t i)
{
    if (i == 0)
        return 0;
    // In 64 bits neither the sum nor the smallest integer divided by -1 overflows. Adding the
    // divisor mends the sign: -1 by 3 gives -1, then 2.
    std::int64_t divisor = i;
    return static_cast<std::int32_t>((x % divisor + divisor) % divisor);
}

bool MathExtension::IsLineOfSightClear(Vector2 position, float distance, Vector2 direction, float castRadius,
                                       std::int32_t layerMask)
{
    auto& scene = CollisionScene2D::Main();
    if (VectorExtension::IsApproximatelyZero(castRadius))
        return !scene.CastRay(position, direction, distance, layerMask);
    return !scene.CastCircle(position, castRadius, direction, distance, layerMask);
}

}
