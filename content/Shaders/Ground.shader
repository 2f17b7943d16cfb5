// A height field's layers, blended in every frame. Terrain gives the layers; the green of "_Shade" darkens the ground
// at the foot of props, and lies on it as the splats do. Every layer costs in every pixel, so those beyond
// the fifth need the keyword; a terrain without a material of its own sets it.
//! queue 2500
//! property _Noise texture Shaders/Noise
//! property _Shade texture
//! keywords EIGHT_LAYERS
//! pass Main
#include "Layers.glsl"
#include "Shadows.glsl"

uniform sampler2D _Layer0, _Layer1, _Layer2, _Layer3, _Layer4, _Layer5, _Layer6, _Layer7;
uniform sampler2D _Splat0, _Splat1, _Noise, _Shade;
uniform vec4 _TileSizes[2], _SplatPlace, _HasSplat;

varying vec4 Place; // on the ground of the world, and in the splats
varying vec3 FromSky, FromSun, ShadowPlace;
varying float Haze;

#ifdef VERTEX
void main()
{
    vec3 at = WorldPosition();
    Place = vec4(at.xz, Position.xz * _SplatPlace.xy + _SplatPlace.zw);
    FromSky = Ambient(Normal), FromSun = Sun(Normal), ShadowPlace = InShadowMap(at), Haze = HazeAt(at);
    gl_Position = ViewProjection * vec4(at, 1);
}
#else
void main()
{
    vec4 first = texture(_Splat0, Place.zw) * _HasSplat.x, second = texture(_Splat1, Place.zw) * _HasSplat.y;
    float sum = first.r;
    vec4 color = texture(_Layer0, Place.xy / _TileSizes[0].x);
    color = FadedIn(color, texture(_Layer1, Place.xy / _TileSizes[0].y), ShareOf(first.g, sum));
    color = LaidOver(color, texture(_Layer2, Place.xy / _TileSizes[0].z), ShareOf(first.b, sum));
    color = LaidOver(color, texture(_Layer3, Place.xy / _TileSizes[0].w), ShareOf(first.a, sum));
    color = LaidOver(color, texture(_Layer4, Place.xy / _TileSizes[1].x), ShareOf(second.r, sum));
#ifdef EIGHT_LAYERS
    color = LaidOver(color, texture(_Layer5, Place.xy / _TileSizes[1].y), ShareOf(second.g, sum));
    color = LaidOver(color, texture(_Layer6, Place.xy / _TileSizes[1].z), ShareOf(second.b, sum));
    color = LaidOver(color, texture(_Layer7, Place.xy / _TileSizes[1].w), ShareOf(second.a, sum));
#endif

    // large warm and cool patches hide that the layers repeat
    vec3 paint = color.rgb * mix(vec3(.93, .97, 1.02), vec3(1.07, 1.04, .94), texture(_Noise, Place.xy / 61.).r);
    paint *= mix(vec3(.55, .6, .72), vec3(1), texture(_Shade, Place.zw).g);
    Out = vec4(mix(paint * (FromSky + FromSun * Sunlit(ShadowPlace)), HazeColor, Haze), 1);
}
#endif
