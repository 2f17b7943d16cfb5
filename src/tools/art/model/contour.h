#pragma once

#include "tools/art/model/solid.h"

#include <cstdint>

namespace Lib::Art
{

// Triangles that share their corners, clockwise when seen from outside.
struct Surface
{
    std::vector<Vector3> Points;
    std::vector<std::uint32_t> Triangles;

    int TriangleCount() const { return int(Triangles.size() / 3); }
};

// The closed surface of a solid, in very many triangles. No grid is finer than needed for `finest`.
Surface Contour(const Solid& solid, float finest);

}
