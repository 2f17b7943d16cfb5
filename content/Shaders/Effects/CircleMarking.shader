// A circle of radius 1.
//! property _Edge 0.3
//! pass Main write off blend one oneMinusSourceAlpha
#include "Marking.glsl"

#ifdef FRAGMENT
uniform float _Edge;

void main()
{
    float inside = 1. - length(Place);
    Out = Marking(inside * Scale.x, GlowOf(inside, _Edge));
}
#endif
