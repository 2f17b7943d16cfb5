//! property _Ghost #38b0ffa0
#include "Ghost.glsl"
