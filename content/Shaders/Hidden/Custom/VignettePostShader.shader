// Shows the factors of an overlay's mesh.
//! queue 3000
//! property _ColorR #000000
//! property _PowerColorR 1
#include "Overlay.glsl"
