// Mask finds the ground by each pixel's ray and marks what lies outside "_Circle": x, z and radius. Compose darkens
// "_Source" by that mask.
//! pass Mask cull off depth always write off
//! pass Compose cull off depth always write off
#include "Screen.glsl"

uniform mat4 _inverseView;
uniform vec3 _TopRight, _Circle; // the first is the view's corner at a distance of 1
uniform sampler2D _Source;

#if defined(FRAGMENT) && defined(Mask)
void main()
{
    vec3 eye = _inverseView[3].xyz, ray = mat3(_inverseView) * vec3((Uv * 2. - 1.) * _TopRight.xy, -1);
    vec2 onGround = eye.xz - ray.xz * eye.y / ray.y;
    Out = vec4(smoothstep(.2, 1., distance(onGround, _Circle.xy) - _Circle.z));
}
#elif defined(FRAGMENT)
void main()
{
    vec3 scene = texelFetch(_Source, ivec2(gl_FragCoord.xy), 0).rgb;
    Out = vec4(scene * mix(vec3(1), vec3(.36, .3, .56), texture(_MainTex, Uv).a), 1);
}
#endif
