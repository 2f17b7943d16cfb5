// The night blue behind the menu's figure. On the built-in quad, wherever that stands, it fills the picture.
//! queue 2500
//! pass Main cull off write off
#include "Engine.glsl"

varying vec2 Uv;

#ifdef VERTEX
void main() { Uv = Uv0, gl_Position = vec4(Uv0 * 2. - 1., .99999, 1); }
#else
void main()
{
    float glow = 1. - smoothstep(0., .85, length((Uv - vec2(.5, .42)) * vec2(1, 1.05)));
    Out = vec4(mix(vec3(.08, .09, .22), vec3(.26, .42, .68), glow), 1);
}
#endif
