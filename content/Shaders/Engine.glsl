// What the engine gives every shader. Colours are as the screen shows them; nothing is converted to linear light.

uniform mat4 ToWorld, View, Projection, ViewProjection;
uniform mat3 NormalToWorld; // changes lengths too
uniform vec3 Eye;
uniform float Time;
uniform vec4 _ScaledScreenParams; // width and height of the camera's picture, 1 + 1 / width, 1 + 1 / height

uniform vec3 SunWay, SunColor; // the way leads to the sun
uniform vec3 SkyColor, BounceColor, Rim;
uniform vec3 HazeColor;
uniform vec2 HazeRange; // where it begins, and its growth per unit

uniform mat4 ToShadow;
uniform highp sampler2DShadow ShadowMap;

#ifdef VERTEX
layout(location = 0) in vec3 Position;
layout(location = 1) in vec3 Normal;
layout(location = 2) in vec3 WeldedNormal;
layout(location = 3) in vec4 Color;
layout(location = 4) in vec4 SecondColor;
layout(location = 5) in vec2 Uv0;
layout(location = 6) in vec2 Uv1;
layout(location = 7) in vec2 Uv2;
uniform float HasColors; // 0 for a mesh without: its Color is white

vec3 WorldPosition() { return (ToWorld * vec4(Position, 1)).xyz; }
vec3 WorldNormal() { return normalize(NormalToWorld * Normal); }
#endif
