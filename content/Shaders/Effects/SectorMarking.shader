// A part of a ring, evenly about +z. Its angle is in radians.
//! property _Angle 2.1
//! property _Radius_Outer 1
//! property _Radius_Inner 0
//! property _Edge 0.3
//! pass Main write off blend one oneMinusSourceAlpha
#include "Marking.glsl"

#ifdef FRAGMENT
uniform float _Angle, _Radius_Outer, _Radius_Inner, _Edge;

void main()
{
    float r = length(Place), inside = _Radius_Outer - r;
    if (_Radius_Inner > 0.)
        inside = min(inside, r - _Radius_Inner);
    // a whole ring has no sides
    if (_Angle < 6.28)
        inside = min(inside, r * sin(clamp(_Angle / 2. - abs(atan(Place.x, Place.y)), -1.57, 1.57)));
    Out = Marking(inside * Scale.x, GlowOf(inside, _Edge));
}
#endif
