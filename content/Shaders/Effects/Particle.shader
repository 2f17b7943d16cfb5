// A grey picture in the particle's colour. What is lighter than the body turns white, what is darker a cool shade.
//! queue 3000
//! property _MainTex texture Particles/Atlas
//! pass Main cull off write off blend one oneMinusSourceAlpha
#include "Particles.glsl"

#ifdef FRAGMENT
uniform sampler2D _MainTex;
const float BODY = .85;

void main()
{
    vec4 picture = texture(_MainTex, Uv);
    float light = picture.r / max(picture.a, .004) - BODY;
    Out = Whitened(clamp(light / (1. - BODY), 0., 1.)) * picture.a;
    Out.rgb *= 1. + min(light, 0.) * vec3(1.2, 1.3, .95);
}
#endif
