#pragma once

#include "engine/base/vectors.h"

#include <glm/ext/vector_int2.hpp>
#include <glm/geometric.hpp>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>

namespace Lib::Engine::Mathematics
{

using Vector2Int = glm::ivec2;

struct VectorExtension
{
    // Only what is nearly the smallest float counts as zero.
    static constexpr float ZERO_EPS = 8 * std::numeric_limits<float>::denorm_min();

    static bool IsApproximatelyZero(float value) { return std::abs(value) < ZERO_EPS; }
    static bool IsApproximatelyZero(Vector2 vector)
    {
        return IsApproximatelyZero(vector.x) && IsApproximatelyZero(vector.y);
    }

    // to about a millionth of the greater one
    static bool AreApproximatelyEqual(float a, float b)
    {
        return std::abs(b - a) < std::max(1e-6f * std::max(std::abs(a), std::abs(b)), ZERO_EPS);
    }

    // with length 1, or the fallback where there is no length to divide by
    static Vector2 NormalizeSafely(Vector2 vector, Vector2 fallback)
    {
        float lengthSqr = glm::dot(vector, vector);
        return lengthSqr > std::numeric_limits<float>::min() ? vector / std::sqrt(lengthSqr) : fallback;
    }

    // with length 1, or zero where it is shorter than 1e-5
    static Vector2 NormalizedOrZero(Vector2 vector);

    // between the scene and the battle plane
    static Vector2 To2D(Vector3 self) { return {self.x, self.z}; }
    static Vector3 To2DWithY(Vector3 self) { return {self.x, self.z, self.y}; }
    static Vector3 To3D(Vector2 self) { return {self.x, 0, self.y}; }

    // For views. The battle turns its vectors by MathExtension::Rotate, which may differ in the last bit.
    static Vector2 Rotate(Vector2 vector, float radians);

    // Nothing is projected on vectors shorter than 1e-5.
    static Vector2 ProjectOn(Vector2 self, Vector2 other);
    static Vector2 ProjectOnNormalized(Vector2 self, Vector2 normalizedOther)
    {
        return normalizedOther * glm::dot(self, normalizedOther);
    }

    // t is the way along the ray to the circle's line: into the circle, or out of it from inside.
    static bool RayCircleIntersection(Vector2 rayDirection, Vector2 rayPosition, Vector2 circlePosition,
                                      float circleRadius, float& t);

    static Vector3 WithX(Vector3 self, float x) { return {x, self.y, self.z}; }
    static Vector3 WithY(Vector3 self, float y) { return {self.x, y, self.z}; }
    static Vector3 WithZ(Vector3 self, float z) { return {self.x, self.y, z}; }
    static Vector2 WithX(Vector2 self, float x) { return {x, self.y}; }
    static Vector2 WithY(Vector2 self, float y) { return {self.x, y}; }

    static Vector2 InverseScale(Vector2 self, Vector2 divideBy) { return self / divideBy; }
    static Vector3 InverseScale(Vector3 self, Vector3 divideBy) { return self / divideBy; }

    // from x up to, but without, y
    static std::int32_t RandomInRange(Vector2Int self);
    // both ends possible
    static float RandomInRange(Vector2 self);
};

struct FloatExtension
{
    // zero only where `other` has no length
    static Vector2 ProjectOn(Vector2 self, Vector2 other)
    {
        return VectorExtension::ProjectOnNormalized(self, VectorExtension::NormalizeSafely(other, {0, 0}));
    }
};

struct QuaternionExtension
{
    static constexpr float EPS = 1e-6f;

    // From a turn about the scene's vertical axis to the same turn of the battle plane. Other rotations get a
    // warning, and only their turn about that axis counts.
    static Quaternion To2D(Quaternion self);
};

}
