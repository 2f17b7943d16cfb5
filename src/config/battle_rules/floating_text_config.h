#pragma once

#include "engine/assets/asset.h"
#include "engine/base/curve.h"
#include "engine/base/vectors.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// How a number floats up from a fighter. Place and direction are normally distributed, in metres around the fighter.
class FloatingTextConfig : public Lib::Engine::Asset
{
public:
    float Duration = 1; // seconds
    Lib::Engine::Vector2 MainPosition{0, 0};
    float RandomPositionDev = 0;
    float MaxPositionSigma = 5; // no farther than so many deviations
    Lib::Engine::Vector2 MainDirection{0, 0};
    float RandomDirectionDev = 0;

    // over the share of the duration that has passed
    Lib::Engine::Curve DistanceOverTime;
    Lib::Engine::Curve ScaleOverTime;
    Lib::Engine::Curve AlphaOverTime;

    static void Describe(Lib::Engine::TypeBuilder<FloatingTextConfig>& type);
};

}
