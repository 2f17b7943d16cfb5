// A strip 1 wide, from the origin to 1 ahead.
//! property _Edge_H 0.3
//! property _Edge_V 0.1
// what every marking is told
//! property _Angle 1
//! property _Radius_Outer 1
//! pass Main write off blend one oneMinusSourceAlpha
#include "Marking.glsl"

#ifdef FRAGMENT
uniform float _Edge_H, _Edge_V;

void main()
{
    vec2 inside = .5 - abs(Place - vec2(0, .5)), units = inside * Scale;
    Out = Marking(min(units.x, units.y), max(GlowOf(inside.x, _Edge_H), GlowOf(inside.y, _Edge_V)));
}
#endif
