// The red of "_Depths" is how deep the ground lies below 0; it covers the square "_Area": corner and size. With the
// keyword the ground shimmers through where it is shallow, which needs the camera's opaque texture.
//! queue 2600
//! property _Noise texture Shaders/Noise
//! property _Depths texture
//! property _Area 0 0 1 1
//! keywords WATER_REFRACTION
//! pass Main
#include "Shadows.glsl"

uniform sampler2D _Noise, _Depths, _CameraOpaqueTexture;
uniform vec4 _Area;
varying vec3 At, ShadowPlace;

#ifdef VERTEX
void main() { At = WorldPosition(), ShadowPlace = InShadowMap(At), gl_Position = ViewProjection * vec4(At, 1); }
#else
void main()
{
    float depth = texture(_Depths, (At.xz - _Area.xy) / _Area.zw).r + At.y;
    vec4 noise = texture(_Noise, At.xz / 9. + Time * .02), ripple = texture(_Noise, At.xz * vec2(.045, .2) - Time * .03);
    vec3 color = mix(vec3(.42, .88, .82), vec3(.16, .54, .78), smoothstep(.05, .7, depth));
#ifdef WATER_REFRACTION
    vec2 onScreen = gl_FragCoord.xy / _ScaledScreenParams.xy + (vec2(noise.b, ripple.g) - .5) * .05 * depth;
    color = mix(texture(_CameraOpaqueTexture, onScreen).rgb * vec3(.6, 1, 1.1), color, smoothstep(-.55, .7, depth));
#endif
    color += smoothstep(.66, .69, ripple.b) * .16 + (noise.r - .5) * vec3(.04, .09, .05);

    float shore = depth + (noise.g - .5) * .14;
    float foam = max(1. - smoothstep(.06, .085, shore), .45 * (1. - smoothstep(.015, .03, abs(shore - .2))));
    // its colours are those under the usual sun
    vec3 light = min((SkyColor + SunColor) / 1.04, 1.);
    Out = vec4(mix(color, vec3(1), foam) * light * mix(vec3(.68, .76, .9), vec3(1), Sunlit(ShadowPlace)), 1);
}
#endif
