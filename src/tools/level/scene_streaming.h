#pragma once

#include "engine/assets/json.h"
#include "tools/level/layout.h"
#include "tools/level/prop_parts.h"

namespace App::Level
{

// The node of a map's scenery that streams its props and buildings. The map's scene must be open.
Lib::Engine::JsonValue StreamingNode(const Layout& layout, const PropParts& props);

}
