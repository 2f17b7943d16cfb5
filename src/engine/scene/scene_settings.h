#pragma once

#include "engine/assets/asset.h"
#include "engine/base/color.h"

namespace Lib::Engine
{

// What the active scene decides for the whole picture. It can be changed while the scene runs.
class SceneSettings : public Asset
{
public:
    Color AmbientLight = Color::White(); // from above
    Color AmbientFromBelow = Color::White();
    Color RimColor = Color::Black(); // on the edges of actors, away from the sun

    // from no haze at the start distance to nothing else at the end distance
    bool HasHaze = false;
    Color HazeColor = Color::White();
    float HazeStart = 0;
    float HazeEnd = 300;

    static void Describe(TypeBuilder<SceneSettings>& type);
};

}
