#pragma once

#include "engine/render/mesh_data.h"
#include "tools/art/clip/clip.h"
#include "tools/art/model/model.h"

#include <map>

namespace Lib::Art
{

// An artist's file in the place of a text's shapes and bones.
struct GltfModel
{
    Model Frame;
    std::vector<Engine::MeshData> Meshes; // one for each of the frame's
    std::vector<Clip> Clips;
    std::map<std::string, std::string> Textures; // PNG or JPEG files, by the addresses that the meshes name
};

// The text's nodes give their outfits to those of the same names; those with components or a blueprint are kept even
// without one. Textures get addresses that begin with `address`. What is wrong is a Mistake.
GltfModel ReadGltf(Engine::SourceFile& source, const std::string& path, const Model& text, const std::string& address);

}
