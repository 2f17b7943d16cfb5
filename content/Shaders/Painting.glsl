// Brushes for paintings. All of them tile where `cells` is a whole number.

// three numbers from 0 to 1 for a cell
vec3 Hash(vec2 cell)
{
    uvec3 v = uvec3(ivec3(cell, 7)) * 1664525u + 1013904223u;
    v += v.yzx * v.zxy, v ^= v >> 16, v += v.yzx * v.zxy;
    return vec3(v >> 8) / 16777216.;
}

// Cells are told by their middles, which Hash rounds down: on some cards mod(x, x) is x.
float Smooth(vec2 uv, float cells)
{
    vec2 cell = floor(uv * cells) + .5, share = smoothstep(0., 1., fract(uv * cells));
    float below = mix(Hash(mod(cell, cells)).x, Hash(mod(cell + vec2(1, 0), cells)).x, share.x);
    float above = mix(Hash(mod(cell + vec2(0, 1), cells)).x, Hash(mod(cell + 1., cells)).x, share.x);
    return mix(below, above, share.y);
}

float Clouds(vec2 uv, float cells)
{
    return Smooth(uv, cells) * .57 + Smooth(uv + .3, cells * 2.) * .29 + Smooth(uv + .7, cells * 4.) * .14;
}

// xy: from the nearest seed, z: its number, w: distance to the next cell
vec4 Cells(vec2 uv, float cells, float disorder)
{
    vec3 best = vec3(9);
    float first = 9., second = 9.;
    for (int i = 0; i < 9; i++)
    {
        vec2 cell = floor(uv * cells) + vec2(i % 3, i / 3) - .5;
        vec3 seed = Hash(mod(cell, cells));
        vec2 away = uv * cells - cell - (seed.xy - .5) * disorder;
        second = min(second, max(first, length(away)));
        if (length(away) < first)
            first = length(away), best = vec3(away, seed.z);
    }
    return vec4(best, second - first);
}

vec3 Rgb(int hex) { return vec3(hex >> 16, hex >> 8 & 255, hex & 255) / 255.; }
