// The lines of developers' overlays: in their vertices' colours, over everything else.
//! queue 4000
//! pass Main cull off depth always write off
#include "Engine.glsl"

varying vec4 Tint;

#ifdef VERTEX
void main()
{
    Tint = Color;
    gl_Position = ViewProjection * vec4(WorldPosition(), 1);
}
#else
void main() { Out = Tint; }
#endif
