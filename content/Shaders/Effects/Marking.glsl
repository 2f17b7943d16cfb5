// Shapes on the ground that show where a cast will hit: a bright line, a glow inside it, and a fill of 40 %.
// Danger is dark red with a pale line: so one sees it on grass without telling red from green.
// The mesh is pressed flat, a little above its node. Edges are shares of the node's scale.
//! queue 2900
//! property _Main_Color #ff291f
//! property _Edge_Color #ff5a48
//! property _Main_Texture texture
//! property _Tile_Texture 1 1 0 0
//! property _Danger 0
#include "Engine.glsl"

uniform vec4 _Main_Color, _Edge_Color, _Tile_Texture;
uniform float _Danger;           // at 1 it is red, whatever its colours
uniform sampler2D _Main_Texture; // its red thins the fill
varying vec2 Place;              // in the mesh
varying vec2 Scale;
varying vec2 Compass;            // from the middle, in the world

#ifdef VERTEX
void main()
{
    Place = Position.xz, Scale = vec2(length(ToWorld[0].xyz), length(ToWorld[2].xyz));
    vec3 at = WorldPosition();
    Compass = at.xz - ToWorld[3].xz;
    gl_Position = ViewProjection * vec4(at.x, ToWorld[3].y + .04, at.z, 1);
}
#else
// `inside` is the distance from the outline in units, `glow` runs from 1 there to 0
vec4 Marking(float inside, float glow)
{
    float pattern = texture(_Main_Texture, Place * Scale * _Tile_Texture.xy + vec2(.5, -Time)).r;
    vec4 fill = vec4(mix(_Main_Color.rgb, vec3(.78, .03, .1), _Danger), 1) * _Main_Color.a
                * (mix(.4, .62, _Danger) * pattern + .25 * glow * glow);
    vec4 line = vec4(mix(_Edge_Color.rgb, vec3(1, .9, .8), _Danger), 1) * _Edge_Color.a;
    return mix(fill, line, smoothstep(.11, .08, inside)) * smoothstep(0., .025, inside);
}

float GlowOf(float inside, float edge) { return clamp(1. - inside / max(edge, .001), 0., 1.); }
#endif
