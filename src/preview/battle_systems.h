#pragma once

#include "battle/foundation/battle_types.h"

namespace Lib::Engine::ECS
{

class World;

}

namespace Mechanic::Battle::Impl::Server
{

class IConsumersHolder;

}

namespace Mechanic::Battle::Impl::Shared
{

class CollidersFabric;

namespace Component
{

class IdentityFabric;

}

namespace Configs
{

class ScenarioConfig;

}

}

namespace Mechanic::Battle::Preview
{

// The systems of a battle server's world, as far as they exist. Who aims at whom is missing, because nobody knows yet
// who sees whom. All arguments must outlive the world.
void AddBattleSystems(ECS::World& world, Impl::Server::IConsumersHolder& players,
                      const Impl::Shared::Configs::ScenarioConfig& scenario,
                      Impl::Shared::Component::IdentityFabric& identities, Impl::Shared::CollidersFabric& areas);

}
