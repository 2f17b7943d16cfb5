// A mesh before the camera whose vertices say how much of two colours covers the picture: red of the one, green of the
// other.
//! pass Main cull off depth always write off blend one oneMinusSourceAlpha
#include "Engine.glsl"

uniform vec4 _ColorR, _ColorG;
uniform float _PowerColorR, _PowerColorG;
varying vec4 Cover;

#ifdef VERTEX
vec4 Covering(vec4 color, float factor) { return vec4(color.rgb, 1) * min(color.a * factor, 1.); }

void main()
{
    Cover = Covering(_ColorR, Color.r * _PowerColorR);
#ifdef TWO_COLORS
    Cover += Covering(_ColorG, Color.g * _PowerColorG) * (1. - Cover.a);
#endif
    gl_Position = ViewProjection * vec4(WorldPosition(), 1);
}
#else
void main() { Out = Cover; }
#endif
