// A graphic as light: it only brightens what lies under it.
//! pass Main cull off depth always write off colors rgb blend one one
#include "Canvas.glsl"

#ifdef FRAGMENT
void main() { Out = Picture() * Tint; }
#endif
