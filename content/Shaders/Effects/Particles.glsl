// The vertex stage of all that a ParticleRenderer draws as quads.
#include "Engine.glsl"

varying vec2 Uv;
varying vec4 Tint;  // premultiplied; with less alpha it adds more light
varying float Life; // from 0 to 1

#ifdef VERTEX
void main() { Uv = Uv0, Tint = Color, Life = Uv1.x, gl_Position = ViewProjection * vec4(WorldPosition(), 1); }
#else
// From the particle's colour to a white as strong as that. Green rises first: fire passes through yellow, not pink.
vec4 Whitened(float share)
{
    float white = max(max(Tint.r, Tint.g), max(Tint.b, Tint.a));
    return vec4(mix(Tint.rgb, vec3(white), vec3(share, share * (2. - share), share * share)), Tint.a);
}
#endif
