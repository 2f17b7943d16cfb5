// In colour at a "_Contrast" of 0, and a cool grey at 1.
//! property _Contrast 1
//! pass Main stencil always 1 replace
//! pass Outline cull front offset 8 32
//! pass Shadow
#include "Actor.glsl"

uniform float _Contrast;

#if defined(Main) && defined(FRAGMENT)
void main()
{
    vec3 usual = ActorColor();
    Out = vec4(mix(usual, dot(usual, vec3(.3, .5, .2)) * vec3(.7, .74, .85), clamp(_Contrast, 0., 1.)), 1);
}
#endif
