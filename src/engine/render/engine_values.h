/*
 * Gives the renderer ready ids for the names that shaders use. The first call of EngineValues
 * builds the one shared set, whose initialisers ask ShaderPropertyId for each name, and later
 * calls return the same set, so drawing code compares and passes numbers instead of looking up
 * strings.
 */
#pragma once

#include "engine/render/shader_property.h"

namespace Lib::Engine
{

// The ids of the values and keywords that the engine itself sets. Engine.glsl tells what they mean.
struct EngineValueIds
{
    int View = ShaderPropertyId("View");
    int Projection = ShaderPropertyId("Projection");
    int ViewProjection = ShaderPropertyId("ViewProjection");
    int Eye = ShaderPropertyId("Eye");
    int Time = ShaderPropertyId("Time");
    int ScaledScreen = ShaderPropertyId("_ScaledScreenParams");

    int SunWay = ShaderPropertyId("SunWay");
    int SunColor = ShaderPropertyId("SunColor");
    int SkyColor = ShaderPropertyId("SkyColor");
    int BounceColor = ShaderPropertyId("BounceColor");
    int Rim = ShaderPropertyId("Rim");
    int HazeColor = ShaderPropertyId("HazeColor");
    int HazeRange = ShaderPropertyId("HazeRange");

    int ShadowMap = ShaderPropertyId("ShadowMap");
    int ToShadow = ShaderPropertyId("ToShadow");
    // Keywords get their ids from the same function as values.
    int HardShadows = ShaderPropertyId("SHADOWS_HARD");
    int SoftShadows = ShaderPropertyId("SHADOWS_SOFT");

    // The camera drawing sets these three for each camera on the screen and back to none after the
    // last.
    int ColorTexture = ShaderPropertyId("_CameraColorTexture");
    int DepthTexture = ShaderPropertyId("_CameraDepthTexture");
    int OpaqueTexture = ShaderPropertyId("_CameraOpaqueTexture");

    int MainTexture = ShaderPropertyId("_MainTex");
    int Color = ShaderPropertyId("_Color");
};

inline const EngineValueIds& EngineValues()
{
    static const EngineValueIds ids;
    return ids;
}

}
