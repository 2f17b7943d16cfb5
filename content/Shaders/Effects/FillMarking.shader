// A disc of radius 1 that fills clockwise from the north: a bright rim, and inside it a veil that the fill thickens.
//! property _Fill_Factor 0
//! property _Overall_Alpha 1
//! pass Main write off blend one oneMinusSourceAlpha
#include "Marking.glsl"

#ifdef FRAGMENT
uniform float _Fill_Factor, _Overall_Alpha;

void main()
{
    float way = length(Place), inside = (1. - way) * Scale.x;
    float turn = fract(atan(Compass.x, Compass.y) / 6.2831853 + 1.), soft = .008 / max(way, .04);
    float full = smoothstep(soft, -soft, turn + soft - _Fill_Factor * (1. + 2. * soft));
    float rim = smoothstep(.16, .11, inside);
    float alpha = max(rim, .18 + .37 * full) * smoothstep(0., .04, inside) * _Overall_Alpha;
    Out = vec4(mix(_Main_Color.rgb, vec3(1), .35 * rim), 1) * alpha;
}
#endif
