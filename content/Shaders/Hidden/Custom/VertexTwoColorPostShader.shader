#define TWO_COLORS
#include "Overlay.glsl"
