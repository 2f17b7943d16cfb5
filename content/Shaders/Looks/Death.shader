// Burns away from the head down, while "_Death_Anim" falls from 0.6 to 0.2. Until then the body falls.
//! property _Death_Anim 1
//! property _Seam #ffbf40
#include "Dissolve.glsl"

uniform float _Death_Anim;

#ifdef FRAGMENT
float Left() { return (_Death_Anim - .2) * 2.7 - .01 - clamp(RaggedHeight(.55), 0., 1.); }
#endif
