// colour = paint * (ambient + sun * shadow)
#include "Engine.glsl"

vec3 Ambient(vec3 normal) { return mix(BounceColor, SkyColor, normal.y * .5 + .5); }
vec3 Sun(vec3 normal) { return SunColor * smoothstep(-.1, .75, dot(normal, SunWay)); }

// the share of HazeColor at a point of the world
float HazeAt(vec3 at) { return clamp((distance(at, Eye) - HazeRange.x) * HazeRange.y, 0., 1.); }

// The light of actors, per pixel: a harder ramp, shine on metal and a cool rim. Both ways have length 1.
vec3 LitAsActor(vec3 paint, float metal, vec3 normal, vec3 toEye)
{
    float sunward = dot(normal, SunWay);
    vec3 color = paint * (Ambient(normal) * 1.04 + SunColor * smoothstep(0., .55, sunward));

    // metal mirrors a bright sky over a dark ground
    color *= 1. + metal * (smoothstep(-.1, .15, reflect(-toEye, normal).y) * .3 - .24);
    float gloss = max(dot(normal, normalize(toEye + SunWay)), 0.);
    color += smoothstep(.95, .985, gloss) * metal * vec3(.42, .4, .34) + smoothstep(.8, 1., gloss) * .05;

    float edge = 1. - max(dot(normal, toEye), 0.);
    return color + Rim * smoothstep(.5, .85, edge) * (1. - smoothstep(-.3, .35, sunward)) * (.35 + paint * .65);
}
