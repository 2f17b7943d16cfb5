// For shaders of graphics: the whole vertex stage, and what a fragment needs. Masks are the canvas's business.
// UI/Default.shader shows the settings of a pass.
//! property _MainTex texture
//! property _Color #ffffff
#include "Engine.glsl"

uniform sampler2D _MainTex; // the graphic's sprite page, letters or texture
uniform vec4 _Color;
uniform float Level; // of the texture's, the same for a whole draw: a software renderer is much faster so
varying vec2 Uv, SecondUv;
varying vec4 Tint; // the graphic's colours and the alphas above it, premultiplied

#ifdef VERTEX
void main()
{
    vec4 color = Color * _Color;
    Uv = Uv0, SecondUv = Uv1, Tint = vec4(color.rgb * color.a, color.a);
    gl_Position = ViewProjection * vec4(Position, 1);
}
#else
vec4 Picture() { return textureLod(_MainTex, Uv, Level); }
#endif
