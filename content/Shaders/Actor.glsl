// All of an actor's shader but the fragment stage of its pass Main, which makes its look out of ActorColor().
// Actors cast shadows and take none.
//! property _DyeR #4a6cf0
//! property _DyeG #37308c
//! property _DyeB #ffd060
//! property _EmissionColor #00000000
//! property _OutlineWidth 0.032
#include "Caster.glsl"
#include "Light.glsl"
#include "Paint.glsl"

uniform vec3 _DyeR, _DyeG, _DyeB;
uniform vec3 _EmissionColor; // lights the trim, which is what the third dye covers
uniform float _OutlineWidth;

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
void main() { Out = vec4(Darkened, 1); }
#endif

#elif !defined(Shadow)
varying vec3 Base, Facing, ToEye;
varying vec4 Finish; // metal, glow, trim, haze

#ifdef VERTEX
void main()
{
    vec3 at = WorldPosition();
    Base = DyedPaint(), Facing = WorldNormal(), ToEye = Eye - at;
    Finish = vec4(SecondColor.a, Glow(), SecondColor.b, HazeAt(at));
    gl_Position = ViewProjection * vec4(at, 1);
}
#else
vec3 ActorColor()
{
    vec3 lit = LitAsActor(Base, Finish.x, normalize(Facing), normalize(ToEye));
    return mix(mix(lit, Base * 1.12, Finish.y) + _EmissionColor * Finish.z, HazeColor, Finish.w);
}
#endif
#endif
