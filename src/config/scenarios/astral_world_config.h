#pragma once

#include "config/forward.h"
#include "engine/assets/asset.h"
#include "engine/base/color.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

class SpeedMaxStatusConfig;

// How players start: unseen, and free to choose their place. Times are in seconds.
class AstralWorldConfig : public Lib::Engine::Asset
{
public:
    float AutoExitTime = 0;
    float ExitDuration = 0;
    Lib::Engine::Color LightColor{};
    float LightIntensity = 0;
    float LightBlendDuration = 0;
    SpeedMaxStatusConfig* SpeedUpStatusConfig = nullptr;
    Actor::PlayerPortalConfig* PlayerPortalConfig = nullptr; // stands at every start position

    static void Describe(Lib::Engine::TypeBuilder<AstralWorldConfig>& type);
};

}
