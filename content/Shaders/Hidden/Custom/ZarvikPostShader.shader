// Haze by how far along the view the ground behind a quad lies. It begins without an edge at the quad's bottom.
//! pass Main cull off depth always write off blend one oneMinusSourceAlpha
#include "Engine.glsl"

uniform vec4 _ZarvikColor;
uniform float _ZarvikStart, _ZarvikEnd, _Blend;
varying float Cover;

#ifdef VERTEX
void main()
{
    vec3 at = WorldPosition();
    gl_Position = ViewProjection * vec4(at, 1);
    float far = at.y < Eye.y ? gl_Position.w * Eye.y / (Eye.y - at.y) : 0.;
    Cover = clamp((far - _ZarvikStart) / (_ZarvikEnd - _ZarvikStart), 0., 1.) * _Blend * _ZarvikColor.a * Uv0.y;
}
#else
void main() { Out = vec4(_ZarvikColor.rgb, 1) * Cover; }
#endif
