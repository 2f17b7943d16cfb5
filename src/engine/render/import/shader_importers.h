#pragma once

namespace Lib::Engine
{

// ".shader" gives a Shader. Its bake compiles every pass in every variant, and leaves nothing but the faults.
void RegisterShaderImporter();

// ".painting" gives a Texture, drawn once from a GLSL function of its coordinate. What that answers is stored as it is,
// so colours are premultiplied by it. After the size, each word of the head line may be left out.
//
//   //! size 256 256 repeat mips data rough
//   #include "Painting.glsl"
//   vec4 Paint(vec2 uv) { return vec4(Clouds(uv, 4.)); }
void RegisterPaintingImporter();

}
