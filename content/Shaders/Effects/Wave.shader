// A blow that runs over the ground to the rim of its quad, in a sector that lies evenly about the quad's top.
//! queue 2950
//! property _Angle 120
//! pass Main cull off write off blend one oneMinusSourceAlpha
#include "Particles.glsl"

#ifdef FRAGMENT
uniform float _Angle; // degrees

void main()
{
    vec2 p = Uv * 2. - 1.;
    float r = length(p), angle = atan(p.x, p.y);
    float front = mix(.45, 1., smoothstep(0., .3, Life));
    float teeth = abs(fract(angle * 3.2) - .5) * 2.;
    float behind = front - r, inside = min(behind, (radians(_Angle) / 2. - abs(angle)) * r);
    float crest = smoothstep(.03, .01, behind - .07 * teeth * teeth);
    float body = .25 + .6 * smoothstep(.4, .0, behind - .22 * teeth * teeth);
    Out = Whitened(crest) * max(crest, body) * smoothstep(0., .012, inside) * smoothstep(.12, .4, r);
}
#endif
