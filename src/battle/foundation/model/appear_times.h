#pragma once

#include "engine/scene/scene_behaviour.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// How long an actor takes to appear. It stands on the actor's template, as a part of how the actor looks then.
class AppearTimes : public Lib::Engine::SceneBehaviour
{
public:
    // in seconds; the second follows the first
    float AppearAnimationLifeTime = 15;
    float AppearEndBlueprintLifeTime = 1;

    static void Describe(Lib::Engine::TypeBuilder<AppearTimes>& type);
};

}
