#include "engine/render/ray.h"

#include <glm/geometric.hpp>

#include <cmath>

namespace Lib::Engine
{

float Plane::DistanceAlong(const Ray& ray) const
{
    const float approach = glm::dot(ray.Direction, Normal);
    return std::abs(approach) < 1e-6f ? 0 : glm::dot(Point - ray.Origin, Normal) / approach;
}

}
