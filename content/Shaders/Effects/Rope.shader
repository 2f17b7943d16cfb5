// Twisted strands along z, on a mesh of length 1. The twist keeps its size at any length.
//! property _Color #fffdf5
//! property _Shade #a89cd0
//! property _Distance 1
//! pass Main
#include "Engine.glsl"

uniform vec4 _Color, _Shade;
uniform float _Distance;
varying float Twist;

#ifdef VERTEX
void main()
{
    Twist = Position.z * _Distance * 2.6 + Position.x * 5.;
    gl_Position = ViewProjection * vec4(WorldPosition(), 1);
}
#else
void main() { Out = vec4(mix(_Shade.rgb, _Color.rgb, smoothstep(.1, .3, abs(fract(Twist) - .5) * 2.)), 1); }
#endif
