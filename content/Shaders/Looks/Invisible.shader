// As he and his friends see him: glass with a trace of his colours.
//! queue 2900
//! pass Depth colors off
//! pass Main write off blend one oneMinusSourceAlpha
#include "Actor.glsl"

#if defined(Main) && defined(FRAGMENT)
void main()
{
    float edge = smoothstep(.3, .9, Edge());
    Out = vec4(mix(ActorColor(), vec3(.85, .95, 1), edge * .7), 1) * (.36 + edge * .4);
}
#elif defined(Depth) && defined(FRAGMENT)
void main() { Out = vec4(0); }
#endif
