// For looks of which only a part is there. Who includes it says in Left() how much: below 0 a point is gone, and just
// above it glows in the colour "_Seam", as does the inside. There is no outline, which would fill the holes.
//! property _Noise texture Shaders/Noise
//! pass Main cull off stencil always 1 replace
//! pass Shadow
#define IS_CUT
#include "Actor.glsl"

uniform sampler2D _Noise;
uniform vec3 _Seam;

#ifdef FRAGMENT
// from 0 at the ground to 1 above a boss, in ragged steps
float RaggedHeight(float ragged)
{
    float noise = smoothstep(.2, .8, texture(_Noise, (At.xy + At.z * vec2(.3, .6)) * .45).g);
    return mix(At.y / (abs(At.y) + 1.6) * 1.3, noise, ragged);
}

#ifdef Main
void main()
{
    float left = Left();
    if (left < 0.)
        discard;
    Out = vec4(mix(_Seam, ActorColor(), gl_FrontFacing ? smoothstep(.025, .06, left) : 0.), 1);
}
#endif
#endif
