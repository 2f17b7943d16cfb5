//! pass Main cull off depth always write off
#include "Screen.glsl"

#ifdef FRAGMENT
void main() { Out = texture(_MainTex, Uv); }
#endif
