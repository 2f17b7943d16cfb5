// Fighters, monsters and loot, as they usually look.
//! pass Main
//! pass Outline cull front
//! pass Shadow
#include "Actor.glsl"

#if defined(Main) && defined(FRAGMENT)
void main() { Out = vec4(ActorColor(), 1); }
#endif
