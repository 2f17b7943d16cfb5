// The whole pass Shadow of a mesh that stays as it is.
#include "Engine.glsl"

#if defined(Shadow) && defined(VERTEX)
void main() { gl_Position = ViewProjection * vec4(WorldPosition(), 1); }
#elif defined(Shadow)
void main() {}
#endif
