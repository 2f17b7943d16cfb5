#pragma once

namespace Lib::Engine
{

class TypeTable;

// Canvases, graphics and layout.
void RegisterCanvasTypes(TypeTable& types);

}
