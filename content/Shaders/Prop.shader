#include "Prop.glsl"

#ifdef VERTEX
vec3 Placed() { return WorldPosition(); }
#endif
