// For shaders that take shadows. The engine switches the keywords.
//! keywords SHADOWS_HARD|SHADOWS_SOFT
#include "Light.glsl"

vec3 InShadowMap(vec3 at) { return (ToShadow * vec4(at, 1)).xyz; }

#ifdef FRAGMENT
// 1 in the sun, 0 in shadow
float Sunlit(vec3 inShadowMap)
{
#if defined(SHADOWS_HARD)
    return texture(ShadowMap, inShadowMap);
#elif defined(SHADOWS_SOFT)
    vec3 along = vec3(vec2(.7, .3) / vec2(textureSize(ShadowMap, 0)), 0), across = vec3(-along.y, along.x, 0);
    return (texture(ShadowMap, inShadowMap + along) + texture(ShadowMap, inShadowMap + across) +
            texture(ShadowMap, inShadowMap - along) + texture(ShadowMap, inShadowMap - across)) / 4.;
#else
    return 1.;
#endif
}
#endif
