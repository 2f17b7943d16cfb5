// Fighters, monsters and loot, as they usually look. On what is painted the material's colour is a light round the rim,
// which tells the grade of loot; white gives none.
//! pass Main stencil always 1 replace
//! pass Outline cull front offset 8 32
//! pass Shadow
#define KEEPS_PAINT
#include "Actor.glsl"

#if defined(Main) && defined(FRAGMENT)
void main()
{
    vec3 color = ActorColor();
    float tint = min(2. - 2. * min(_Color.r, min(_Color.g, _Color.b)), 1.);
    if (tint > 0.)
        color = mix(color, _Color.rgb, tint * (.1 + .6 * smoothstep(.5, .9, Edge())));
    Out = vec4(color, 1);
}
#endif
