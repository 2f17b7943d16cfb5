#pragma once

namespace Lib::Engine
{

// A .mesh file, which tools write with EncodeMesh, gives a Mesh.
void RegisterMeshImporter();

}
