#pragma once

#include "tools/level/canvas.h"
#include "tools/level/layout.h"

namespace App::Level
{

// Ground, roads and water of the playable area.
void DrawLand(Canvas& canvas, const Layout& layout);

// The whole world in flat colours, 2 pixels a unit.
Canvas DrawMinimap(const Layout& layout);

}
