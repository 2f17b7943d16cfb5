#pragma once

#include "engine/render/mesh_data.h"

namespace Lib::Art
{

class GltfFile;

// glTF is right-handed and the game left-handed: x changes its sign.
inline constexpr Engine::Vector4 GltfMirror(-1, 1, 1, 1);

// All primitives of a mesh as one. Their materials become what paints give.
struct GltfMesh
{
    // `skin` is -1 for none
    GltfMesh(const GltfFile& file, int mesh, int skin);

    Engine::MeshData Data;
    int Texture = -1; // of the base colour
};

}
