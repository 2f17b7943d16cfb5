// The marks that cut a bar into _BarCount segments, from its left. The last one may be shorter.
//! property _BarCount 5
//! pass Main cull off depth always write off blend one oneMinusSourceAlpha
#include "Canvas.glsl"

#ifdef FRAGMENT
uniform float _BarCount;

void main()
{
    float along = Uv.x * _BarCount, pixel = fwidth(along), mark = floor(along + .5);
    float width = pixel * max(1.8, .1 / fwidth(Uv.y)); // a share of the bar's height, but never too fine to see
    float line = clamp(.5 + (.5 * width - abs(along - mark)) / pixel, 0., 1.);
    // none at the ends, and none where they would run together
    Out = Tint * line * step(.5, mark) * step(mark, _BarCount - width) * step(width, .45);
}
#endif
