// A streak of light through the middle of its rectangle, for UIFlareEffect. _Rotation is its angle to the x axis in
// radians; _Width and _Falloff, its core and its soft edge, are parts of the rectangle.
//! queue 3000
//! property _Rotation 1.25
//! property _Width 0.145
//! property _Falloff 0.22
//! property _AdditiveTransparency 1
//! property _ZWrite 0
//! property _SrcBlend 5
//! property _DstBlend 10
//! keywords ADDITIVE_MODE
//! pass Main cull off depth always write _ZWrite colors rgb blend _SrcBlend _DstBlend
#include "Canvas.glsl"

#ifdef FRAGMENT
uniform float _Rotation, _Width, _Falloff, _AdditiveTransparency;

void main()
{
    float away = abs(dot(Uv - .5, vec2(sin(_Rotation), -cos(_Rotation))));
    float light = 1. - smoothstep(_Width * .5, _Width * .5 + max(_Falloff, .001), away);
#ifdef ADDITIVE_MODE
    Out = Tint * light * _AdditiveTransparency;
#else
    Out = vec4(Tint.rgb / max(Tint.a, .001), Tint.a * light);
#endif
}
#endif
