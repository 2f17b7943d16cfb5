#include "engine_support/rendering/mesh_generator.h"

namespace Lib::Engine
{

std::unique_ptr<Mesh> MeshGenerator::GenerateQuad()
{
    auto quad = std::make_unique<Mesh>();
    quad->Vertices = {{-0.5f, -0.5f, 0}, {0.5f, -0.5f, 0}, {-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}};
    quad->TextureCoordinates = {{0, 0}, {1, 0}, {0, 1}, {1, 1}};
    quad->Triangles = {0, 2, 1, 2, 3, 1};
    return quad;
}

}
