// From a depth texture into the target's depth.
//! pass Main cull off depth always write on colors off
#include "Screen.glsl"

#ifdef FRAGMENT
void main() { gl_FragDepth = texture(_MainTex, Uv).r; }
#endif
