// Blurs along edges, and nowhere else. Source and target have one size.
//! pass Main cull off depth always write off
#include "Screen.glsl"

#ifdef FRAGMENT
vec3 Beside(int x, int y)
{
    return texelFetch(_MainTex, clamp(ivec2(gl_FragCoord.xy) + ivec2(x, y), ivec2(0), ivec2(_ScaledScreenParams.xy) - 1), 0).rgb;
}

void main()
{
    vec3 middle = Beside(0, 0), north = Beside(0, 1), south = Beside(0, -1), east = Beside(1, 0), west = Beside(-1, 0);
    float across = abs(east.g - west.g), up = abs(north.g - south.g);
    vec3 along = ((north + south) * across + (east + west) * up + .002 * middle) / (2. * (across + up) + .002);
    Out = vec4(mix(middle, along, min((across + up) * 4., .6)), 1);
}
#endif
