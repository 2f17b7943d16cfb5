// Where a Mask lets its children be seen. The canvas says what happens to the stencil there.
//! pass Main cull off depth always write off colors off
#include "Canvas.glsl"

#ifdef FRAGMENT
void main()
{
    if (Picture().a < 0.5)
        discard;
    Out = vec4(0);
}
#endif
