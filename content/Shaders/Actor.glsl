// All of an actor's shader but the fragment stage of its pass Main, which makes its look out of ActorColor().
// Actors cast shadows and take none. A look that defines IS_CUT has a function Left(): where that is below 0, its
// shadow is gone.
//! property _DyeR #4a6cf0
//! property _DyeG #37308c
//! property _DyeB #ffd060
//! property _EmissionColor #00000000
//! property _OutlineWidth 0.032
#include "Light.glsl"
#include "Paint.glsl"

uniform vec3 _DyeR, _DyeG, _DyeB;
uniform vec3 _EmissionColor; // lights the trim, which is what the third dye covers
uniform float _OutlineWidth;

varying vec3 At; // in the world

#ifdef FRAGMENT
float Left();
#endif

#ifdef VERTEX
vec3 DyedPaint()
{
    vec3 shares = SecondColor.rgb;
    return Paint() * (1. - shares.r - shares.g - shares.b + _DyeR * shares.r + _DyeG * shares.g + _DyeB * shares.b);
}
#endif

#if defined(Outline)
varying vec3 Darkened;

#ifdef VERTEX
void main()
{
    // the back faces, swollen, and pushed away so that they show round the figure and not between its parts
    vec3 at = WorldPosition();
    at += (normalize(NormalToWorld * WeldedNormal) + normalize(at - Eye) * 2.5) * _OutlineWidth;
    Darkened = mix(DyedPaint() * vec3(.2, .15, .24), HazeColor, HazeAt(at));
    gl_Position = ViewProjection * vec4(at, 1);
}
#else
void main() { Out = vec4(Textured(Darkened), 1); }
#endif

#elif defined(Shadow)
#ifdef VERTEX
void main() { At = WorldPosition(), gl_Position = ViewProjection * vec4(At, 1); }
#elif defined(IS_CUT)
void main()
{
    if (Left() < 0.)
        discard;
}
#else
void main() {}
#endif

#else
varying vec3 Base, Facing;
varying vec4 Finish; // metal, glow, trim, haze
varying vec4 ToEye;

#ifdef VERTEX
void main()
{
    At = WorldPosition(), Base = DyedPaint(), Facing = WorldNormal();
    Finish = vec4(SecondColor.a, Glow(), SecondColor.b, HazeAt(At)), ToEye = WayToEye(At);
    gl_Position = ViewProjection * vec4(At, 1);
}
#else
// 0 where the surface faces the eye, 1 at its rim
float Edge() { return 1. - max(dot(normalize(Facing), normalize(ToEye.xyz)), 0.); }

vec3 ActorColor()
{
    vec3 paint = Textured(Base), lit = LitAsActor(paint, Finish.x, normalize(Facing), ToEye);
    return mix(mix(lit, paint * 1.12, Finish.y) + _EmissionColor * Finish.z, HazeColor, Finish.w);
}
#endif
#endif
