// How far one can aim: a circle of so many dashes, _MaximumEdge units inside radius 1.
//! property _Edge 0.08
//! property _MaximumEdge 0.1
//! property _Frequency 28
//! pass Main write off blend one oneMinusSourceAlpha
#include "Marking.glsl"

#ifdef FRAGMENT
uniform float _Edge, _MaximumEdge, _Frequency;

void main()
{
    float inside = (1. - length(Place)) * Scale.x - _MaximumEdge, glow = GlowOf(inside, _Edge * Scale.x);
    float dash = smoothstep(.36, .32, abs(fract(atan(Place.x, Place.y) / 6.2831853 * _Frequency + Time * .3) - .5));
    vec4 color = mix(_Main_Color, _Edge_Color, dash * smoothstep(.11, .08, inside));
    Out = vec4(color.rgb, 1) * color.a * max(.3 * glow * glow, dash * smoothstep(.11, .08, inside)) * smoothstep(0., .025, inside);
}
#endif
