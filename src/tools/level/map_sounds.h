#pragma once

#include "engine/assets/json.h"
#include "tools/level/layout.h"

namespace App::Level
{

// What is always to be heard of a map: the wind everywhere, waves along the shores, and the props that have a sound.
Lib::Engine::JsonValue::Object SoundsNode(const Layout& layout);

}
