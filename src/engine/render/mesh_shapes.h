#pragma once

#include "engine/describe/forward.h"
#include "engine/render/mesh_data.h"

namespace Lib::Engine
{

// The meshes of content/Meshes/. Each lies around its origin and is 1 across.
enum class MeshShape
{
    Quad,   // upright, facing a viewer who looks along +z
    Ground, // level, facing up
    Box,
    Ball,
    Cylinder, // 1 high
    Capsule,  // 2 high
};

void Describe(EnumBuilder<MeshShape>& values);

// With normals and the first coordinates.
MeshData MakeShape(MeshShape shape);

}
