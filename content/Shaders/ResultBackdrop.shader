// A glow with rays behind the stage of a result. On the built-in quad, wherever that stands, it fills the picture.
//! queue 2500
//! property _Edge #14173a
//! property _Glow #426bad
//! property _Rays 0
//! pass Main cull off write off
#include "Engine.glsl"

uniform vec3 _Edge, _Glow;
uniform float _Rays;

varying vec2 Uv;

#ifdef VERTEX
void main() { Uv = Uv0, gl_Position = vec4(Uv0 * 2. - 1., .99999, 1); }
#else
void main()
{
    vec2 way = (Uv - .5) * vec2(1.5, 1);
    float glow = 1. - smoothstep(0., .85, length(way));
    float ray = smoothstep(-.15, .15, sin(atan(way.y, way.x) * 14.));
    Out = vec4(mix(_Edge, _Glow, glow * (1. - _Rays * ray)), 1);
}
#endif
