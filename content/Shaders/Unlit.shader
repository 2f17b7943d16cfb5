// A texture times a colour times the vertices' colours. To see through it, a material sets a queue of 3000, "_DstBlend"
// to 10 and "_ZWrite" to 0.
//! property _MainTex texture
//! property _Color #ffffff
//! property _SrcBlend 1
//! property _DstBlend 0
//! property _ZWrite 1
//! pass Main blend _SrcBlend _DstBlend write _ZWrite
#include "Engine.glsl"

uniform sampler2D _MainTex;
uniform vec4 _Color;
varying vec2 Uv;
varying vec4 Tint;

#ifdef VERTEX
void main()
{
    Uv = Uv0, Tint = Color * vec4(_Color.rgb * _Color.a, _Color.a);
    gl_Position = ViewProjection * vec4(WorldPosition(), 1);
}
#else
void main() { Out = texture(_MainTex, Uv) * Tint; }
#endif
