#pragma once

#include "battle/abilities/casting/ability_execution.h"

namespace Mechanic::Battle::Impl::Shared
{

class CollidersFabric;
class IVisibility;

}

namespace Mechanic::Battle::Preview
{

// The systems of a battle server's world, as far as they exist. All arguments must outlive the world.
void AddBattleSystems(ECS::World& world, const Impl::Shared::Configs::ScenarioConfig& scenario,
                      const Impl::Shared::System::AbilityExecution::Services& services,
                      Impl::Shared::IVisibility& visibility, Impl::Shared::CollidersFabric& areas);

}
