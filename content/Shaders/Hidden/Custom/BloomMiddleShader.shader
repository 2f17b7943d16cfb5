// Keeps what is bright, and blurs it one way and then the other.
//! pass PreFilter cull off depth always write off
//! pass Horizontal cull off depth always write off
//! pass Vertical cull off depth always write off
#include "Screen.glsl"

#ifdef FRAGMENT
uniform vec4 _Threshold; // where all is kept; then start, width and steepness of the knee
uniform float _SampleScale;

vec3 Beside(vec2 pixels) { return textureLod(_MainTex, Uv + pixels * _SampleScale / vec2(textureSize(_MainTex, 0)), 0.).rgb; }

void main()
{
#ifdef PreFilter
    vec3 color = (Beside(vec2(.5)) + Beside(vec2(-.5))) / 2.;
    float bright = max(color.r, max(color.g, color.b)), knee = clamp(bright - _Threshold.y, 0., _Threshold.z);
    Out = vec4(color * max(knee * knee * _Threshold.w, bright - _Threshold.x) / max(bright, .0001), 1);
#else
#ifdef Horizontal
    vec2 way = vec2(1, 0);
#else
    vec2 way = vec2(0, 1);
#endif
    Out = vec4(Beside(vec2(0)) * .2 + (Beside(way * 1.45) + Beside(way * -1.45)) * .24 +
               (Beside(way * 3.4) + Beside(way * -3.4)) * .12 + (Beside(way * 5.3) + Beside(way * -5.3)) * .04, 1);
#endif
}
#endif
