#pragma once

#include "engine/render/mesh_data.h"

namespace Lib::Art
{

// Of a mesh that bones move: a third of its triangles, or as few as keep its outline. None of others.
std::vector<std::int32_t> SilhouetteOf(const Engine::MeshData& mesh);

}
