#pragma once

#include "battle/abilities/casting/ability_execution.h"
#include "battle/foundation/replication/consumers_holder.h"
#include "config/forward.h"
#include "engine/ecs/world.h"

namespace Mechanic::Battle::Impl::Shared
{
class CollidersFabric;
class IVisibility;
}

namespace Mechanic::Battle::Impl::Shared::System
{
class SendSnapshotSystem;
}

// The systems that fighters need to fight, anywhere. Those of a whole match: match_systems.h.
//
// Add the blocks in this order; the order in a tick is BattleRunOrder. All arguments must outlive the world.
namespace Mechanic::Battle::Impl::Server
{

// events, timers, neighbours, sleep, teams and counted references
void AddFoundationSystems(ECS::World& world);

// effects, statuses, casting and aiming, input, movement, stats and contacts; nobody dies of them alone
void AddFightSystems(ECS::World& world, const Shared::Configs::ScenarioConfig& scenario,
                     const Shared::System::AbilityExecution::Services& services, Shared::IVisibility& visibility,
                     Shared::CollidersFabric& areas);

Shared::System::SendSnapshotSystem& AddSnapshotSystem(ECS::World& world, IConsumersHolder& consumers,
                                                      bool arePlayersTaggedAsBots);

}
