// colour = paint * (ambient + sun * shadow)
#include "Engine.glsl"

vec3 Ambient(vec3 normal) { return mix(BounceColor, SkyColor, normal.y * .5 + .5); }
vec3 Sun(vec3 normal) { return SunColor * smoothstep(-.1, .75, dot(normal, SunWay)); }

// the share of HazeColor at a point of the world
float HazeAt(vec3 at) { return clamp((distance(at, Eye) - HazeRange.x) * HazeRange.y, 0., 1.); }

// A way of length 1, and what gives its sum with the sun's way that length too. Both change so slowly that a vertex may
// find them.
vec4 WayToEye(vec3 at)
{
    vec3 way = normalize(Eye - at);
    return vec4(way, inversesqrt(max(2. + 2. * dot(way, SunWay), .001)));
}

// The light of actors, per pixel: a harder ramp, shine on metal and a cool rim. The normal has length 1.
vec3 LitAsActor(vec3 paint, float metal, vec3 normal, vec4 toEye)
{
    float sunward = dot(normal, SunWay), facing = dot(normal, toEye.xyz);
    vec3 color = paint * (Ambient(normal) * 1.04 + SunColor * smoothstep(0., .55, sunward));

    // metal mirrors a bright sky over a dark ground
    color *= 1. + metal * (smoothstep(-.1, .15, 2. * facing * normal.y - toEye.y) * .3 - .24);
    float gloss = (facing + sunward) * toEye.w;
    color += smoothstep(.95, .985, gloss) * metal * vec3(.42, .4, .34) + smoothstep(.8, 1., gloss) * .05;

    float edge = 1. - max(facing, 0.);
    return color + Rim * smoothstep(.5, .85, edge) * (1. - smoothstep(-.3, .35, sunward)) * (.35 + paint * .65);
}
