// As UI/Default, for graphics that cover little: each pixel looks for its own level of the texture.
//! pass Main cull off depth always write off blend one oneMinusSourceAlpha
#include "Canvas.glsl"

#ifdef FRAGMENT
void main() { Out = texture(_MainTex, Uv, -0.49) * Tint; } // from the next sharper level
#endif
