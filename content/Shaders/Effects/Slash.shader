// The trail of a blade, from right to left. It reaches the rim of its quad, and lies evenly about the quad's top.
//! queue 3000
//! property _Angle 120
//! property _Width 0.62
//! property _Sweep 0.3
//! pass Main cull off write off blend one oneMinusSourceAlpha
#include "Particles.glsl"

#ifdef FRAGMENT
uniform float _Angle; // degrees
uniform float _Width; // as a share of the reach
uniform float _Sweep; // the share of its life that the blade takes; then the trail thins out. With 0 it stays

void main()
{
    vec2 p = Uv * 2. - 1.;
    float r = length(p), along = .5 - atan(p.x, p.y) / radians(_Angle);
    float blade = _Sweep > 0. ? min(.35 + Life / _Sweep * .65, 1.) : 1.;
    float left = _Sweep > 0. ? smoothstep(1., _Sweep, Life) : 1.;
    float behind = clamp(along / blade, 0., 1.);

    float width = _Width * left * sqrt(behind) * sqrt(max(1. - pow(behind, 14.), 0.));
    float across = (1. - r) / max(width, .001);
    float streaks = .75 + .25 * sin(across * 17.);
    float body = smoothstep(0., .012, 1. - r) * smoothstep(1., .45, across) * mix(1., streaks, smoothstep(.3, .5, across));
    Out = Whitened(smoothstep(.32, .12, across)) * body * smoothstep(0., .12, behind) * step(along, blade);
}
#endif
