#pragma once

namespace Lib::Engine
{

class Shader;

// Draws each pass once into a tiny target of the kind that the active pipeline will give it. A software renderer
// compiles at the first draw, for the state, target and textures of that draw.
void WarmUp(Shader& shader);

// When another pipeline draws than before: does so with the loaded shaders that it is the first to use, or to give
// shadows. That is under a loading screen. Later it would halt a battle's first picture.
void WarmUpForPipeline();

}
