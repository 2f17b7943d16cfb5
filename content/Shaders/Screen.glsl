// The vertex stage of a pass that fills its target, and the source of a blit. Such a pass wants
// "cull off depth always write off".
//! property _MainTex texture
#include "Engine.glsl"

uniform highp sampler2D _MainTex;
varying vec2 Uv;

#ifdef VERTEX
void main() { Uv = Position.xy * .5 + .5, gl_Position = vec4(Position, 1); }
#endif
