// The two hands that paint ground: flat dabs of near colours with a few tufts or pebbles. Alpha is the height.
#include "Painting.glsl"

float Blade(vec2 p, float lean)
{
    p.x -= lean * p.y;
    return (1. - smoothstep(0., .03, abs(p.x) - .075 * (1. - p.y / .36))) * smoothstep(-.04, .02, p.y) * step(p.y, .4);
}

float Tuft(vec2 p)
{
    return max(Blade(p, 0.), max(Blade(p * 1.2 - vec2(.1, 0), .6), Blade(p * 1.2 + vec2(.1, 0), -.6)));
}

vec4 Meadow(vec2 uv, int low, int high)
{
    vec4 dab = Cells(uv + (Clouds(uv, 32.) - .5) * .02, 26., 1.), tuft = Cells(uv, 11., .7);
    float patches = Clouds(uv - dab.xy / 26., 4.); // each dab of the brush has one colour
    vec3 color = mix(Rgb(low), Rgb(high), smoothstep(.15, .85, patches * .7 + Clouds(uv, 3.) * .2 + dab.z * .1));
    vec3 tint = tuft.z < .3 ? vec3(-.17, -.1, -.06) : tuft.z < .45 ? vec3(.13, .09, .08) : vec3(0);
    return vec4(color * (1. + Tuft(tuft.xy + vec2(0, .15)) * tint), dab.z * .5 + Clouds(uv, 24.) * .5);
}

// `stones` is the share of cells that have a pebble.
vec4 Earth(vec2 uv, int low, int high, float stones)
{
    vec4 dab = Cells(uv + (Clouds(uv, 16.) - .5) * .04, 12., 1.), stone = Cells(uv, 9., .8);
    vec3 color = mix(Rgb(low), Rgb(high), Clouds(uv, 4.) * .75 + dab.z * .25);
    float radius = (.07 + stone.z * .35) * step(stone.z, stones);
    vec2 place = stone.xy * vec2(.8, 1);
    color *= .83 + .17 * smoothstep(radius - .02, radius + .01, length(place + vec2(-.02, .05)));
    return vec4(mix(Rgb(high) * 1.06, color, smoothstep(radius - .03, radius, length(place))), .45);
}
