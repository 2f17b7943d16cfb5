#pragma once

#include "engine/assets/asset.h"
#include "engine/base/vectors.h"

#include <cstdint>
#include <vector>

namespace Lib::Engine
{

class Mesh : public Asset
{
public:
    std::vector<Vector3> Vertices;
    std::vector<Vector2> TextureCoordinates; // one per vertex, or none at all
    std::vector<std::int32_t> Triangles;     // three vertices each, clockwise when seen from the front

    static void Describe(TypeBuilder<Mesh>& type);
};

}
