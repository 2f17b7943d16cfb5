#pragma once

#include "tools/art/model/model_text.h"

namespace Lib::Art
{

// Gives the blueprints, meshes and textures of a text with a line `file`; the clips, which variants share, if asked.
void GiveGltfModel(Engine::SourceFile& source, const ModelText& text, bool withClips);

}
