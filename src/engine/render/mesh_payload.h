#pragma once

#include "engine/render/mesh_data.h"

#include <string>
#include <string_view>

// The payload of a mesh: each list of its data in turn, with its length before it.

namespace Lib::Engine
{

std::string EncodeMesh(const MeshData& data);

// A wrong length or index is a FormatError.
MeshData DecodeMesh(std::string_view bytes);

}
