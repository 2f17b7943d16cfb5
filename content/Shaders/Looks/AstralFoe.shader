//! property _Ghost #ff4048b0
#include "Ghost.glsl"
