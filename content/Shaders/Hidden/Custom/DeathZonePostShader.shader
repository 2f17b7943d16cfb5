// The storm. Haze draws it small and premultiplied; it finds the ground by each pixel's ray, without a depth texture.
// Compose lays that over the picture, which is in "_Source" where shaders can't read their target.
//! keywords READS_TARGET
//! property _NoiseTex texture Shaders/Noise
//! pass Haze cull off depth always write off
//! pass Compose cull off depth always write off
#include "Screen.glsl"

#if defined(FRAGMENT) && defined(Haze)
uniform sampler2D _NoiseTex;
uniform mat4 _inverseView;
uniform float _NoiseScale, _SeedScale, _HeightNoise, _EdgeNoiseFrequency, _EdgeNoisePower, _LightDecay, _Turbulence;
uniform float _TurbulencePower, _ZarvikDensity, _RingOffset, _CircleRadius;
uniform vec4 _Wind, _ZarvikHeight, _ZarvikColor, _RingRadius, _GlowRadius, _CirclePosition;
uniform vec4 _RingMainColor, _RingSparksColor, _RingGlowColor;

vec4 NoiseAt(vec2 place) { return textureLod(_NoiseTex, place, 0.); }

void main()
{
    vec3 eye = _inverseView[3].xyz;
    vec3 ray = mat3(_inverseView) * vec3((Uv * 2. - 1.) / vec2(Projection[0][0], Projection[1][1]), -1);
    vec2 perHeight = ray.xz / max(-ray.y, .01), ground = eye.xz + perHeight * eye.y;

    // the clouds float above the ground, and smaller ones curl in them
    vec2 cloud = ground - perHeight * _ZarvikHeight.x;
    vec4 large = NoiseAt(cloud * _NoiseScale + _Wind.xy);
    float billow = NoiseAt(cloud * _SeedScale - _Wind.yx + large.rg * _TurbulencePower).g;
    vec4 edge = NoiseAt(ground * _EdgeNoiseFrequency / 40. + _Turbulence);

    // a circle that has closed leaves no ring
    float closed = 1. - smoothstep(0., .1, _CircleRadius);
    float beyond = distance(ground, _CirclePosition.xz) - _CircleRadius - _RingOffset + (edge.b - .5) * _EdgeNoisePower + closed * 8.;

    float deep = smoothstep(0., 4., beyond);
    float cover = min(smoothstep(0., .15, beyond) * _ZarvikDensity * (.75 + deep * (.2 + .3 * _HeightNoise * large.r)), .9);
    vec3 shade = _ZarvikColor.rgb * (1. - _LightDecay * vec3(.78, 1, .57));
    vec3 color = mix(shade, _ZarvikColor.rgb, smoothstep(.38, .8, billow)) * cover * .55;

    // the glow reaches farther into the storm than out of it
    float away = abs(beyond);
    color += _RingGlowColor.rgb * _RingGlowColor.a * exp(-away * _GlowRadius.y * (beyond < 0. ? 1. : .28));
    color += _RingMainColor.rgb * _RingMainColor.a * exp(-away * _RingRadius.y);
    color += _RingSparksColor.rgb * _RingSparksColor.a * smoothstep(.6, .75, edge.g) * exp(-away * _RingRadius.y * .5);
    Out = vec4(color, cover);
}
#elif defined(FRAGMENT)
uniform sampler2D _Source;
uniform float _Desaturate;

void main()
{
    vec4 haze = textureLod(_MainTex, Uv, 0.);
#ifdef READS_TARGET
    vec3 scene = Out.rgb;
#else
    vec3 scene = texelFetch(_Source, ivec2(gl_FragCoord.xy), 0).rgb;
#endif
    scene = mix(scene, vec3(dot(scene, vec3(.33))), min(haze.a * 1.6, 1.) * _Desaturate);
    // it dyes more than it covers, so that fighters and warnings keep their contrast
    Out = vec4(scene * (1. - haze.a * vec3(.7, .9, .38)) + haze.rgb, 1);
}
#endif
