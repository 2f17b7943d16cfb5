#pragma once

namespace Lib::Engine
{

class Shader;

// Draws each pass once into a tiny target of the kind that the active pipeline will give it. A software renderer
// compiles at the first draw, for the state, target and textures of that draw.
void WarmUp(Shader& shader);

}
