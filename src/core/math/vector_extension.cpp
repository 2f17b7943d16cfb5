/*
 * Holds the longer vector helpers: normalizing, turning, projecting, ray against circle, random
 * picks and the turn from scene to battle plane. Directions are normalized by NormalizedOrZero, so
 * a very short one becomes zero instead of dividing by almost nothing.
 */
#include "core/math/vector_extension.h"

#include "engine/base/engine_log.h"
#include "engine/base/random.h"
#include "engine/scene/rotation.h"

#include <algorithm>

namespace Lib::Engine::Mathematics
{

Vector2 VectorExtension::NormalizedOrZero(Vector2 vector)
{
    float length = glm::length(vector);
    return length > 1e-5f ? vector / length : Vector2(0, 0);
}

Vector2 VectorExtension::Rotate(Vector2 vector, float radians)
{
    float s = std::sin(radians), c = std::cos(radians);
    return {vector.x * c + vector.y * s, vector.y * c - vector.x * s};
}

Vector2 VectorExtension::ProjectOn(Vector2 self, Vector2 other)
{
    return ProjectOnNormalized(self, NormalizedOrZero(other));
}

bool VectorExtension::RayCircleIntersection(Vector2 rayDirection, Vector2 rayPosition, Vector2 circlePosition,
                                            float circleRadius, float& t)
{
    t = 0;
    auto toCircle = circlePosition - rayPosition;
    float toMiddle = glm::dot(toCircle, NormalizedOrZero(rayDirection));
    // By Pythagoras, the squared distance between the circle's centre and the ray's line.
    float missSqr = glm::dot(toCircle, toCircle) - toMiddle * toMiddle;
    float radiusSqr = circleRadius * circleRadius;
    if (missSqr > radiusSqr)
        return false;

    float half = std::sqrt(radiusSqr - missSqr);
    // From (0, 0) along +x, a circle at (5, 0) with radius 2 is entered at 3 and left at 7.
    auto [enter, leave] = std::minmax({toMiddle - half, toMiddle + half});
    // Even the way out lies behind the start, so the whole circle does.
    if (leave < 0)
        return false;
    t = enter >= 0 ? enter : leave;
    return true;
}

std::int32_t VectorExtension::RandomInRange(Vector2Int self) { return Random::Int(self.x, self.y); }
float VectorExtension::RandomInRange(Vector2 self) { return Random::Float(self.x, self.y); }

Quaternion QuaternionExtension::To2D(Quaternion self)
{
    auto angles = ToEuler(self);
    if (std::abs(angles.x) > EPS || std::abs(angles.z) > EPS)
        EngineLog::Warning("Euler angles assert fail!");
    // The sign flips with the change of axis: 30 about y becomes -30 about z.
    return FromEuler({0, 0, -angles.y});
}

}
