// What a graphic without a material of its own is drawn with.
//! pass Main cull off depth always write off blend one oneMinusSourceAlpha
#include "Canvas.glsl"

#ifdef FRAGMENT
void main() { Out = Picture() * Tint; }
#endif
