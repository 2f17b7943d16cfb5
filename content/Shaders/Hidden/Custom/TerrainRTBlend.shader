// The first four layers of the ground.
//! pass Main cull off depth always write off
#include "TerrainBlend.glsl"

#ifdef FRAGMENT
void main()
{
    vec4 weights = texture(_Control0, InSplats());
    float sum = weights.r;
    vec4 color = Layer(_Splat0Tex, _SplatTileSize.x);
    color = FadedIn(color, Layer(_Splat1Tex, _SplatTileSize.y), ShareOf(weights.g, sum));
    color = LaidOver(color, Layer(_Splat2Tex, _SplatTileSize.z), ShareOf(weights.b, sum));
    color = LaidOver(color, Layer(_Splat3Tex, _SplatTileSize.w), ShareOf(weights.a, sum));
    Out = vec4(color.rgb * Tint(), 1);
}
#endif
