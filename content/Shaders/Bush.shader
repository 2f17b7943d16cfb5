// Leaves sway. Round the members of the squad who hide in them they bend away, sink and grow thin.
#include "Prop.glsl"

uniform int _BushesPlayersCount;
uniform vec4 _BushesPlayersPosition[3]; // x and z
uniform float _BushesVisibilityRadius;

#ifdef VERTEX
vec3 Placed()
{
    vec3 at = WorldPosition();
    float height = max(Position.y, 0.), open = 0.;
    vec2 away = vec2(0);
    for (int i = 0; i < min(_BushesPlayersCount, 3); i++)
    {
        vec2 from = at.xz - _BushesPlayersPosition[i].xy;
        float near = 1. - smoothstep(.35, 1., length(from) / max(_BushesVisibilityRadius, .01));
        away += from / (length(from) + .3) * near;
        open = max(open, near);
    }
    float gust = Time * 1.7 + at.x * .6 + at.z * .4;
    at.xz += vec2(sin(gust) + .4 * sin(gust * 2.3), .6 * cos(gust * .8)) * .055 * height * height + away * .55 * height;
    at.y -= height * open * .62;
    return at - normalize(NormalToWorld * WeldedNormal) * open * .035;
}
#endif
