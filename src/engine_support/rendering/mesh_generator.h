#pragma once

#include "engine/render/mesh.h"

#include <memory>

namespace Lib::Engine
{

struct MeshGenerator
{
    // The unit square around the origin, facing backwards. A new mesh each time.
    static std::unique_ptr<Mesh> GenerateQuad();
};

}
