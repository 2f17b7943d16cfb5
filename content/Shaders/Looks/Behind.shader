// A fighter's outline through what stands before him. Actors leave a 1 in the stencil where they are seen, so it shows
// neither through their own parts nor twice. Looks without an outline don't have it: of who dies or appears a part is
// gone, and the whole figure would show.
//! property _Veil #2a2c74b4
//! pass Silhouette depth greater write off stencil notEqual 1 replace blend one oneMinusSourceAlpha
#include "Engine.glsl"

uniform vec4 _Veil;

#ifdef VERTEX
void main() { gl_Position = ViewProjection * vec4(WorldPosition(), 1); }
#else
void main() { Out = vec4(_Veil.rgb, 1) * _Veil.a; }
#endif
