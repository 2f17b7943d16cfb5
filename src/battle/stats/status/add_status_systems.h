#pragma once

namespace Lib::Engine::ECS
{

class World;

}

namespace Mechanic::Battle::Impl::Shared
{

namespace Component
{

class IdentityFabric;

}

// All systems of statuses, for the server's world. The fabric must outlive it.
void AddStatusSystems(Lib::Engine::ECS::World& world, Component::IdentityFabric& identityFabric);

}
