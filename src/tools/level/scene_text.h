#pragma once

#include "tools/level/layout.h"

// The roots of a map's scene, in the form of scene files.

namespace App::Level
{

// Of these the scene keeps only the flat twins, which stand below the second.
inline constexpr std::string_view ObstaclesRoot = "Obstacles";
inline constexpr std::string_view TwinsRoot = "Colliders";

// All that blocks or hides. The playable area is not laid out yet, and there are no twins.
Lib::Engine::JsonValue::Array GroundRoots(const Layout& layout);

// Places, start positions, markers and the author's own nodes. Only these refer to other content.
Lib::Engine::JsonValue::Array PlayRoots(const Layout& layout);

}
