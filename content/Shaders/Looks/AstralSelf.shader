//! property _Ghost #80e8ffc0
#include "Ghost.glsl"
