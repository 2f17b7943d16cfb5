/*
 * Picks the place and direction of a birth in a system's shape, first around the origin and then
 * shifted by the shape's position, which leaves the direction alone. The caller passes `along` and
 * so decides how births spread around an arc or along an edge, while the other choices come from
 * the random state.
 */
#include "engine/particles/particle_shape.h"

#include "engine/particles/particle_system.h"

#include <glm/trigonometric.hpp>

#include <algorithm>
#include <cmath>

namespace Lib::Engine
{

static BirthPlace PickAroundOrigin(const ParticleSystem& system, float along, RandomState& random)
{
    auto luck = [&] { return static_cast<float>(random.NextDouble()); };
    auto signedLuck = [&] { return luck() * 2 - 1; };
    auto inPlane = [&](float arc) {
        const float angle = glm::radians(arc) * along;
        return Vector3(std::cos(angle), std::sin(angle), 0);
    };
    auto inSpace = [&] {
        // Slices of a sphere with equal height have equal area, so an even z gives even
        // directions.
        const float z = signedLuck();
        return inPlane(360) * std::sqrt(1 - z * z) + Vector3(0, 0, z);
    };
    // there is more room towards the rim
    auto shareOfRadius = [&](float dimensions) {
        // A thickness of 0.5 in two dimensions gives a hollow of 0.25 and results from 0.5 to 1,
        // so the inner half of the radius stays empty.
        const float hollow = std::pow(1 - std::clamp(system.Thickness, 0.f, 1.f), dimensions);
        return std::pow(hollow + (1 - hollow) * luck(), 1 / dimensions);
    };

    switch (system.Shape)
    {
    case ParticleShape::Point:
        break;
    case ParticleShape::Ball:
    {
        const auto way = inSpace();
        return {way * system.Radius * shareOfRadius(3), way};
    }
    case ParticleShape::Cone:
    {
        const auto way = inPlane(system.Arc);
        // The centre shoots straight along z and the rim leans by the whole spread.
        const float share = shareOfRadius(2), lean = glm::radians(system.Spread) * share;
        return {way * system.Radius * share, way * std::sin(lean) + Vector3(0, 0, std::cos(lean))};
    }
    case ParticleShape::Box:
        return {Vector3{signedLuck(), signedLuck(), signedLuck()} * system.BoxSize / 2.f, {0, 0, 1}};
    case ParticleShape::Circle:
    {
        const auto way = inPlane(system.Arc);
        return {way * system.Radius * shareOfRadius(2), way};
    }
    case ParticleShape::Edge:
        return {{0, (along * 2 - 1) * system.Radius, 0}, {1, 0, 0}};
    }
    return {{0, 0, 0}, inSpace()};
}

BirthPlace PickBirthPlace(const ParticleSystem& system, float along, RandomState& random)
{
    auto place = PickAroundOrigin(system, along, random);
    place.Position += system.ShapePosition;
    return place;
}

}
