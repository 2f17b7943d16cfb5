#pragma once

#include "engine/base/vectors.h"

namespace Lib::Engine
{

struct Ray
{
    Vector3 Origin{0, 0, 0};
    Vector3 Direction{0, 0, 1}; // of length 1

    Vector3 PointAt(float distance) const { return Origin + Direction * distance; }
};

// By default the ground.
struct Plane
{
    Vector3 Normal{0, 1, 0};
    Vector3 Point{0, 0, 0};

    // How far along the ray it lies: negative behind the origin, 0 when the two are parallel.
    float DistanceAlong(const Ray& ray) const;
};

}
