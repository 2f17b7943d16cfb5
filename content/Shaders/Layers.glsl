// How the layers of the ground meet. A layer's alpha is its height: the higher one wins, so that edges follow blades
// and stones instead of fading.

// The share of a layer among itself and those below it. `sum` gathers their weights.
float ShareOf(float weight, inout float sum)
{
    sum += weight;
    return weight / max(sum, .001);
}

// for two kinds of grass, which have no edge
vec4 FadedIn(vec4 below, vec4 layer, float share)
{
    return mix(below, layer, smoothstep(.1, .9, share + (layer.a - .5) * .3));
}

// Above 0 the layer shows.
float LeadOf(vec4 below, vec4 layer, float share)
{
    return share * 2. - 1. + (layer.a - below.a) * .9 * min(1., 5. * share * (1. - share));
}

float CoverAt(float lead) { return smoothstep(-.06, .06, lead); }

// a ragged, sharp edge with a lighter lip
vec4 LaidOver(vec4 below, vec4 layer, float share)
{
    float lead = LeadOf(below, layer, share);
    below.rgb *= 1. + .14 * smoothstep(-.45, 0., lead);
    layer.rgb *= 1. - vec3(.2, .22, .16) * (1. - smoothstep(0., .45, lead));
    return mix(below, layer, CoverAt(lead));
}
