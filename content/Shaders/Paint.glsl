// A model's colours lie in its vertices. The first is half its paint, so that a top can be lighter than its dye, and
// its glow. The second is its shares of the three dyes, and its metal. A mesh without colours has the material's.
// An artist's model may have a texture too; its second coordinate is 1 where that counts.
//! property _Color #ffffff
//! property _MainTex texture
//! keywords TEXTURED
#include "Engine.glsl"

uniform vec4 _Color;
uniform sampler2D _MainTex;
varying vec3 InTexture;

#ifdef VERTEX
vec3 Paint()
{
    InTexture = vec3(Uv0, Uv1.x);
#ifdef KEEPS_PAINT // the shader has another use for the colour
    return mix(_Color.rgb, Color.rgb * 2., HasColors);
#else
    return mix(vec3(1), Color.rgb * 2., HasColors) * _Color.rgb;
#endif
}

float Glow() { return Color.a * HasColors; }
#elif defined(TEXTURED)
vec3 Textured(vec3 paint) { return paint * mix(vec3(1), texture(_MainTex, InTexture.xy).rgb, InTexture.z); }
#else
vec3 Textured(vec3 paint) { return paint; }
#endif
