// Adds a small picture, a little blurred.
//! pass Main cull off depth always write off blend one one
#include "Screen.glsl"

#ifdef FRAGMENT
void main()
{
    vec2 pixel = 1. / vec2(textureSize(_MainTex, 0));
    vec3 sum = vec3(0);
    for (int i = 0; i < 4; i++)
        sum += texture(_MainTex, Uv + (vec2(i % 2, i / 2) * 2. - 1.) * pixel * .9).rgb;
    Out = vec4(sum * .22, 0);
}
#endif
