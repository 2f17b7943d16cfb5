// Bands of light in the material's colour run over a weapon.
//! pass Main stencil always 1 replace
//! pass Outline cull front offset 8 32
//! pass Shadow
#define KEEPS_PAINT
#include "Actor.glsl"

#if defined(Main) && defined(FRAGMENT)
void main()
{
    float band = smoothstep(.55, .95, sin(dot(At, vec3(2.5, 5, 2.5)) - Time * 4.));
    vec3 color = mix(ActorColor(), _Color.rgb, .22 + .6 * smoothstep(.4, .85, Edge()));
    Out = vec4(color + (_Color.rgb * .4 + .25) * band, 1);
}
#endif
