// Burns away from the head down, while "_Death_Anim" falls from 1 to 0.
//! property _Death_Anim 1
//! property _Seam #ffbf40
#include "Dissolve.glsl"

uniform float _Death_Anim;

#ifdef FRAGMENT
float Left() { return _Death_Anim * 1.15 - .05 - clamp(RaggedHeight(.55), 0., 1.); }
#endif
