#pragma once

#include "engine/assets/content_folder.h"
#include "tools/level/layout.h"
#include "tools/level/prop_parts.h"

namespace App::Level
{

// Terrain, scenery and minimap, as sources of the content step. The map's scene must be open.
void WriteClientFiles(const std::string& map, const Layout& layout, const PropParts& props,
                      Lib::Engine::IContentFolder& files);

}
