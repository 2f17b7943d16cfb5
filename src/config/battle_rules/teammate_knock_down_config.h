#pragma once

#include "engine/assets/asset.h"
#include "engine/base/color.h"
#include "engine/base/curve.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// How teammates raise each other, and how the mark of the one who lies looks meanwhile.
class TeammateKnockDownConfig : public Lib::Engine::Asset
{
public:
    float RaiseRadius = 10;
    float RaiseTime = 3; // seconds
    float IdleAlpha = 0.3f;
    Lib::Engine::Color IdleColor{0, 0, 0, 0};
    float RaiseInProgressAlpha = 0.8f;
    Lib::Engine::Color RaiseInProgressColor{0, 0, 0, 0};
    Lib::Engine::Curve ColorTraversalCurve;
    float ColorTraversalSpeed = 0.3f;

    static void Describe(Lib::Engine::TypeBuilder<TeammateKnockDownConfig>& type);
};

}
