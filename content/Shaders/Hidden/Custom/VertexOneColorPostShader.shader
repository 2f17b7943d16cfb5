#include "Overlay.glsl"
