#pragma once

#include "engine/render/mesh_data.h"
#include "tools/art/model/contour.h"

namespace Lib::Art
{

// What is meshed together, and shades and hides each other: the solids of one node.
struct Surroundings
{
    std::vector<const Solid*> Solids;
    bool IsGrounded = false;
    float Size = 1; // of the whole model
};

// Adds a simplified surface to a mesh. Each vertex gets its normals, its paint, a violet shade where the model hides
// the sky, and its two nearest bones. `error` is how far the surface may lie from the solid's true one.
void AddShaded(Engine::MeshData& mesh, const Surface& surface, const Solid& solid, const Surroundings& around,
               float error);

}
