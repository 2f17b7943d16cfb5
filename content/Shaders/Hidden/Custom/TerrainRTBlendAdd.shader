// Four more layers, over what is blended already. Colour and height of that are unknown here, so a middling ground
// stands in for it: what the layers change about it is added.
//! pass Main cull off depth always write off blend one oneMinusSourceAlpha
#include "TerrainBlend.glsl"

#ifdef FRAGMENT
void main()
{
    vec4 weights = texture(_Control0, InSplats());
    float sum = max(1. - dot(weights, vec4(1)), 0.);
    vec4 standIn = vec4(.5, .6, .35, .2 + .6 * texture(_Noise, InWorld() / 7.).b), color = standIn;

    vec4 layers[4] = vec4[](Layer(_Splat0Tex, _SplatTileSize.x), Layer(_Splat1Tex, _SplatTileSize.y),
                            Layer(_Splat2Tex, _SplatTileSize.z), Layer(_Splat3Tex, _SplatTileSize.w));
    float left = 1.;
    for (int i = 0; i < 4; i++)
    {
        float share = ShareOf(weights[i], sum);
        left *= 1. - CoverAt(LeadOf(color, layers[i], share));
        color = LaidOver(color, layers[i], share);
    }
    Out = vec4((color.rgb - standIn.rgb * left) * Tint(), 1. - left);
}
#endif
