#pragma once

#include "engine/render/mesh_data.h"

namespace Lib::Art
{

// All triangles of a mesh on as few vertices as its shape needs. Of one that bones move only a third of them, or as few
// as keep its outline.
std::vector<std::int32_t> SilhouetteOf(const Engine::MeshData& mesh);

}
