// Grows from the feet up behind a seam of light, while "_Spawn" rises from 0 to 0.8.
//! property _Spawn 1
//! property _Seam #b0f4ff
#include "Dissolve.glsl"

uniform float _Spawn;

#ifdef FRAGMENT
float Left() { return _Spawn * 1.35 - .01 - clamp(RaggedHeight(.12), 0., 1.); }
#endif
