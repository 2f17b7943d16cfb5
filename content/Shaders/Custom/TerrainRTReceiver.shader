// The ground of a battle: its layers are blended already, in a texture that repeats over the world.
//! queue 2500
//! pass Main
#include "Shadows.glsl"

uniform sampler2D _TerrainRT;
uniform vec4 _CameraWidthHeightWS;
varying vec2 InWindow;
varying vec3 FromSky, FromSun, ShadowPlace;

#ifdef VERTEX
void main()
{
    vec3 at = WorldPosition();
    // small numbers keep their precision, and whole windows make no difference
    InWindow = at.xz / _CameraWidthHeightWS.xy - floor(Eye.xz / _CameraWidthHeightWS.xy);
    FromSky = Ambient(Normal), FromSun = Sun(Normal), ShadowPlace = InShadowMap(at);
    gl_Position = ViewProjection * vec4(at, 1);
}
#else
void main() { Out = vec4(textureLod(_TerrainRT, InWindow, 0.).rgb * (FromSky + FromSun * Sunlit(ShadowPlace)), 1); }
#endif
