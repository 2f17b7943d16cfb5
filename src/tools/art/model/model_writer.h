#pragma once

#include "engine/assets/importer.h"
#include "engine/render/mesh_data.h"
#include "tools/art/model/model.h"

namespace Lib::Art
{

// Gives the blueprint at the source's address with this suffix, and an asset for each mesh. "$SUFFIX" in a component
// becomes the suffix, so that it can name the same variant of another model.
void GiveModel(Engine::SourceFile& source, const Model& model, const std::string& suffix);

// One payload for each of the model's meshes, with its silhouette. `address` is the blueprint's.
void WriteMeshes(Engine::Bake& bake, const Model& model, const std::string& address,
                 std::vector<Engine::MeshData> meshes);

}
