// The status: a golden light that beats from within.
//! pass Main stencil always 1 replace
//! pass Outline cull front offset 8 32
//! pass Shadow
#include "Actor.glsl"

#if defined(Main) && defined(FRAGMENT)
void main()
{
    float beat = .8 + .2 * sin(Time * 7. - At.y * 3.);
    Out = vec4(mix(ActorColor() + vec3(.2, .13, 0) * beat, vec3(1, .88, .4), smoothstep(.15, .7, Edge()) * beat), 1);
}
#endif
