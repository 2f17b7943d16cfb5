// A ring of radius 1, which is _Thickness wide. It shines through what stands before it, so that nobody is lost there.
//! property _Thickness 0.05
//! pass Main write off blend one oneMinusSourceAlpha
//! pass Covered depth greater write off blend one oneMinusSourceAlpha
#include "Marking.glsl"

#ifdef FRAGMENT
uniform float _Thickness;

void main()
{
    float inside = 1. - length(Place), soft = fwidth(inside);
    float line = smoothstep(0., soft, inside) * smoothstep(_Thickness + soft, _Thickness, inside);
#ifdef Covered
    line *= .45;
#endif
    Out = vec4(_Main_Color.rgb, 1) * _Main_Color.a * line;
}
#endif
