#pragma once

#include "battle/foundation/components/death_zone_components.h"
#include "config/forward.h"
#include "engine/base/guid.h"

namespace Mechanic::Battle::Impl::Server
{

// What the choice of start positions asks of its battle.
class IDeploymentWorld
{
public:
    virtual ~IDeploymentWorld() = default;

    virtual const Shared::Configs::ScenarioConfig& GetScenarioConfig() = 0;
    virtual const Shared::Component::DeathZone::DeathZone& GetDeathZone() = 0;
    virtual bool IsPlayerSpawned(const Lib::Engine::Guid& player) = 0;
};

}
