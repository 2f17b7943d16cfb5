// A figure of light in the colour "_Ghost", whose alpha is how much it hides. The depth is laid first, so that no inner
// faces show. A little of the paint stays, and so of the dyes.
//! queue 2900
//! pass Depth colors off
//! pass Main write off blend one oneMinusSourceAlpha
#include "Actor.glsl"

uniform vec4 _Ghost;

#if defined(Main) && defined(FRAGMENT)
void main()
{
    vec3 usual = ActorColor();
    float edge = Edge() * Edge();
    Out = vec4(mix(_Ghost.rgb * (.3 + dot(usual, vec3(.2))), usual * _Ghost.a, .22) + _Ghost.rgb * edge * .9, _Ghost.a);
}
#elif defined(Depth) && defined(FRAGMENT)
void main() { Out = vec4(0); }
#endif
