#pragma once

#include "tools/level/layout.h"

namespace App::Level
{

// Camps near start positions, things hidden from the camera, and more props than a frame can draw.
void CheckLayout(const Layout& layout, MapFaults& faults);

}
