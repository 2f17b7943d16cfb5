// The vertex stage of all that a ParticleRenderer draws as quads.
#include "Engine.glsl"

varying vec2 Uv;
varying vec4 Tint;  // premultiplied; with less alpha it adds more light
varying float Life; // from 0 to 1

#ifdef VERTEX
void main() { Uv = Uv0, Tint = Color, Life = Uv1.x, gl_Position = ViewProjection * vec4(WorldPosition(), 1); }
#else
// the particle's colour, or white as strong as that
vec4 Whitened(float share) { return vec4(mix(Tint.rgb, vec3(max(max(Tint.r, Tint.g), max(Tint.b, Tint.a))), share), Tint.a); }
#endif
