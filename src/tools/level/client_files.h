#pragma once

#include "engine/assets/content_folder.h"
#include "tools/level/layout.h"

namespace App::Level
{

// Terrain, placements and minimap, as sources of the content step. The map's scene must be open.
void WriteClientFiles(const std::string& map, const Layout& layout, Lib::Engine::IContentFolder& files);

}
