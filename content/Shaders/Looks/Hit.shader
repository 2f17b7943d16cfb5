// A white flash with a red rim.
//! pass Main stencil always 1 replace
//! pass Outline cull front offset 8 32
//! pass Shadow
#include "Actor.glsl"

#if defined(Main) && defined(FRAGMENT)
void main() { Out = vec4(mix(ActorColor(), mix(vec3(1, .96, .9), vec3(1, .3, .2), smoothstep(.3, .8, Edge())), .65), 1); }
#endif
