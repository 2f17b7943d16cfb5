// Blends four layers of the ground into a piece of its texture.
//! property _Noise texture Shaders/Noise
//! property _Shade texture
//! property _Control0 texture
#include "Engine.glsl"
#include "Layers.glsl"

uniform sampler2D _Control0, _Splat0Tex, _Splat1Tex, _Splat2Tex, _Splat3Tex, _Noise, _Shade;
uniform vec4 _SplatTileSize, _RealBlendMeshMinPositionWS, _TerrainPositionWS, _TerrainSize;
uniform float _PixelsPerMeter;

#ifdef VERTEX
void main() { gl_Position = ViewProjection * vec4(WorldPosition(), 1); }
#else
// From the pixel and not from the piece's corners: so it gets one colour, whichever piece brings it.
vec2 InWorld() { return gl_FragCoord.xy / _PixelsPerMeter + _RealBlendMeshMinPositionWS.xz; }

// the middles of the outer pixels lie on the rim
vec2 InSplats()
{
    vec2 pixels = vec2(textureSize(_Control0, 0));
    return ((InWorld() - _TerrainPositionWS.xz) / _TerrainSize.xy * (pixels - 1.) + .5) / pixels;
}

vec4 Layer(sampler2D picture, float tile) { return texture(picture, InWorld() / max(tile, .01)); }

// Large warm and cool patches hide that the layers repeat; the foot of props is dark.
vec3 Tint()
{
    return mix(vec3(.93, .97, 1.02), vec3(1.07, 1.04, .94), texture(_Noise, InWorld() / 61.).r) *
           mix(vec3(.55, .6, .72), vec3(1), texture(_Shade, InSplats()).g);
}
#endif
