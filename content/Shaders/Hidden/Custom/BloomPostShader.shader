// Adds the glow, quad by quad. One without any collapses.
//! keywords SHOW_QUADS
//! pass Main cull off depth always write off colors rgb blend one one
#include "Engine.glsl"

uniform sampler2D _BloomedObjectsTexture;
uniform vec4 _CellSize;
uniform float _Power, _DiscardThreshold;
varying vec4 Place; // on the screen, and in the quad

#ifdef VERTEX
void main()
{
    vec3 most = vec3(0);
    for (int x = -2; x <= 2; x++)
        for (int y = -2; y <= 2; y++)
            most = max(most, textureLod(_BloomedObjectsTexture, Uv1 + vec2(x, y) / 4. * _CellSize.xy, 0.).rgb);
    bool glows = max(most.r, max(most.g, most.b)) * _Power >= _DiscardThreshold;
    Place = vec4(Uv0, Uv2);
    gl_Position = glows ? ViewProjection * vec4(WorldPosition(), 1) : vec4(2, 2, 2, 1);
}
#else
void main()
{
    Out = vec4(textureLod(_BloomedObjectsTexture, Place.xy, 0.).rgb * _Power, 0);
#ifdef SHOW_QUADS
    Out.g += step(.47, max(abs(Place.z - .5), abs(Place.w - .5)));
#endif
}
#endif
