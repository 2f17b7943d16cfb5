/*
 * Converts between angles, quaternions and matrices for the placing of nodes. Angles become
 * quaternions by way of HalfAngle, and PoseMatrix and InversePoseMatrix take their axes from the
 * same helper, so that they match. Sums are bracketed and functions such as Joined written out by
 * hand because float results depend on the order of steps; regrouping them can change the last
 * bits.
 */
#include "engine/scene/rotation.h"

#include <cmath>
#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>
#include <numbers>

namespace Lib::Engine
{

namespace
{

constexpr double degree = std::numbers::pi / 180;

struct HalfAngle
{
    // Rounded from double: sines of float differ between system libraries, these don't.
    explicit HalfAngle(float degrees)
        : Sin(static_cast<float>(std::sin(degrees * (degree / 2)))),
          Cos(static_cast<float>(std::cos(degrees * (degree / 2))))
    {}

    float Sin, Cos;
};

// A quarter turn backwards comes in as -90 and leaves as 270.
float ToDegrees(double radians)
{
    auto degrees = static_cast<float>(radians / degree);
    if (degrees < 0)
        degrees += 360;
    // tiny negative angles end at 360, minus zero at zero
    return degrees >= 360 ? 0 : degrees + 0.0f;
}

// The columns are where the x, y and z directions end up. They have length 1 only if the
// quaternion has.
glm::mat3 Axes(Quaternion q)
{
    auto xx = q.x * q.x, yy = q.y * q.y, zz = q.z * q.z;
    auto xy = q.x * q.y, xz = q.x * q.z, yz = q.y * q.z;
    auto wx = q.w * q.x, wy = q.w * q.y, wz = q.w * q.z;
    return {
        {1 - 2 * (yy + zz), 2 * (xy + wz), 2 * (xz - wy)},
        {2 * (xy - wz), 1 - 2 * (xx + zz), 2 * (yz + wx)},
        {2 * (xz + wy), 2 * (yz - wx), 1 - 2 * (xx + yy)},
    };
}

}

// The product of the turns about y, x and z, multiplied out, with w first. For (0, 90, 0) it gives
// w and y of about 0.7071 and zeros.
Quaternion FromEuler(Vector3 degrees)
{
    HalfAngle x(degrees.x), y(degrees.y), z(degrees.z);
    return {
        y.Cos * x.Cos * z.Cos + y.Sin * x.Sin * z.Sin,
        y.Cos * x.Sin * z.Cos + y.Sin * x.Cos * z.Sin,
        y.Sin * x.Cos * z.Cos - y.Cos * x.Sin * z.Sin,
        y.Cos * x.Cos * z.Sin - y.Sin * x.Sin * z.Cos,
    };
}

Quaternion Normalized(Quaternion q)
{
    auto length = std::sqrt(((q.x * q.x + q.y * q.y) + q.z * q.z) + q.w * q.w);
    // A length of 0 would turn all parts into NaN, so it becomes no rotation.
    return length == 0 ? Quaternion(1, 0, 0, 0) : Quaternion(q.w / length, q.x / length, q.y / length, q.z / length);
}

Vector3 ToEuler(Quaternion rotation)
{
    glm::dquat q(rotation);
    // The sine of the angle about x. Rounding can push it slightly past 1, where asin has no
    // answer; the branch below catches that too.
    auto down = 2 * (q.w * q.x - q.y * q.z);

    // Looking straight up or down, turns about y and z are the same: all of it counts as y.
    if (std::abs(down) > 0.9999995)
    {
        auto y = std::atan2(2 * (q.w * q.y - q.x * q.z), 1 - 2 * (q.y * q.y + q.z * q.z));
        return {down > 0 ? 90.0f : 270.0f, ToDegrees(y), 0};
    }
    // asin reaches only from -90 to 90, so other angles may come back than went into FromEuler:
    // (100, 0, 0) returns as (80, 180, 180), the same rotation.
    return {
        ToDegrees(std::asin(down)),
        ToDegrees(std::atan2(2 * (q.x * q.z + q.w * q.y), 1 - 2 * (q.x * q.x + q.y * q.y))),
        ToDegrees(std::atan2(2 * (q.x * q.y + q.w * q.z), 1 - 2 * (q.x * q.x + q.z * q.z))),
    };
}

Quaternion FromAxis(float degrees, Vector3 axis)
{
    auto length = glm::length(axis);
    if (length == 0)
        return {1, 0, 0, 0};
    HalfAngle half(degrees);
    // Dividing here spares scaling the axis first: 180 degrees about (0, 2, 0) has sine 1 and
    // length 2, so y becomes 2 * 0.5 = 1.
    auto part = half.Sin / length;
    return {half.Cos, axis.x * part, axis.y * part, axis.z * part};
}

Quaternion LookRotation(Vector3 forward, Vector3 up)
{
    auto length = glm::length(forward);
    if (length == 0)
        return {1, 0, 0, 0};
    forward /= length;

    auto right = glm::cross(up, forward);
    // Nearly zero when `up` is parallel to `forward` or has no length; normalizing that would give
    // NaN or noise.
    if (glm::dot(right, right) < 1e-12f)
    {
        // along `up` any side will do
        auto side = std::abs(forward.x) < 0.9f ? Vector3(1, 0, 0) : Vector3(0, 0, 1);
        // Taking away the part along `forward` leaves a side at right angles to it.
        right = side - forward * glm::dot(side, forward);
    }
    right = glm::normalize(right);
    // The third axis is made anew from the other two, since `up` itself may lean towards
    // `forward`.
    return glm::quat_cast(glm::mat3(right, glm::cross(forward, right), forward));
}

Matrix4 PoseMatrix(Vector3 position, Quaternion rotation, Vector3 scale)
{
    auto axes = Axes(rotation);
    return {
        Vector4(axes[0] * scale.x, 0),
        Vector4(axes[1] * scale.y, 0),
        Vector4(axes[2] * scale.z, 0),
        Vector4(position, 1),
    };
}

// Undoes the steps in reverse: shift, rotation, scale. The axes go in as rows, which turns a
// rotation back without a general inverse. At position 10 with scale 2 and no rotation, x = 14
// leads to 14 * 0.5 - 5 = 2.
Matrix4 InversePoseMatrix(Vector3 position, Quaternion rotation, Vector3 scale)
{
    auto axes = Axes(rotation);
    Matrix4 inverse(1);
    for (int row = 0; row < 3; ++row)
    {
        auto shrink = scale[row] == 0 ? 0 : 1 / scale[row];
        auto& axis = axes[row];
        for (int column = 0; column < 3; ++column)
            inverse[column][row] = axis[column] * shrink;
        inverse[3][row] = -((axis.x * position.x + axis.y * position.y) + axis.z * position.z) * shrink;
    }
    return inverse;
}

Matrix4 Joined(const Matrix4& a, const Matrix4& b)
{
    // The bottom row stays 0, 0, 0, 1 and is never computed, so only the last column takes on the
    // shift of `a`.
    Matrix4 joined(1);
    for (int column = 0; column < 4; ++column)
        for (int row = 0; row < 3; ++row)
        {
            auto sum = (a[0][row] * b[column][0] + a[1][row] * b[column][1]) + a[2][row] * b[column][2];
            joined[column][row] = column == 3 ? sum + a[3][row] : sum;
        }
    return joined;
}

Vector3 MovePoint(const Matrix4& m, Vector3 p)
{
    return {
        ((m[0][0] * p.x + m[1][0] * p.y) + m[2][0] * p.z) + m[3][0],
        ((m[0][1] * p.x + m[1][1] * p.y) + m[2][1] * p.z) + m[3][1],
        ((m[0][2] * p.x + m[1][2] * p.y) + m[2][2] * p.z) + m[3][2],
    };
}

}
