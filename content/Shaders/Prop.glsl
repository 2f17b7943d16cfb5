// What stands about: lit per vertex, with shadows. Who includes it says in Placed() where a vertex is in the world.
//! pass Main
//! pass Shadow
#include "Paint.glsl"
#include "Shadows.glsl"

#ifdef VERTEX
vec3 Placed();
#endif

#ifdef Main
varying vec3 Shaded, FromSun, ShadowPlace;

#ifdef VERTEX
void main()
{
    vec3 at = Placed(), normal = WorldNormal();
    float haze = HazeAt(at);
    Shaded = mix(Paint() * mix(Ambient(normal), vec3(1.05), Glow()), HazeColor, haze);
    FromSun = Paint() * Sun(normal) * (1. - Glow()) * (1. - haze);

    // a little off the surface, which would else shade itself where the sun grazes it
    ShadowPlace = InShadowMap(at + normal * .12);
    gl_Position = ViewProjection * vec4(at, 1);
}
#else
void main() { Out = vec4(Textured(Shaded + FromSun * Sunlit(ShadowPlace)), 1); }
#endif

#elif defined(VERTEX)
void main() { gl_Position = ViewProjection * vec4(Placed(), 1); }
#else
void main() {}
#endif
