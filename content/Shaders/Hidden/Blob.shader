// The soft disc below an actor. Its coordinates run from -1 to 1.
//! property _Color #00000080
//! pass Main write off blend one oneMinusSourceAlpha
#include "Engine.glsl"

uniform vec4 _Color;
varying vec2 FromMiddle;

#ifdef VERTEX
void main() { FromMiddle = Uv0, gl_Position = ViewProjection * vec4(Position, 1); }
#else
void main()
{
    float inside = max(1. - length(FromMiddle), 0.);
    Out = _Color * inside * inside;
}
#endif
