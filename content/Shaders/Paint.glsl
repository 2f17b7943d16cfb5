// A model's colours lie in its vertices. The first is half its paint, so that a top can be lighter than its dye, and
// its glow. The second is its shares of the three dyes, and its metal. A mesh without colours has the material's.
//! property _Color #ffffff
#include "Engine.glsl"

uniform vec4 _Color;

#ifdef VERTEX
vec3 Paint() { return mix(vec3(1), Color.rgb * 2., HasColors) * _Color.rgb; }
float Glow() { return Color.a * HasColors; }
#endif
