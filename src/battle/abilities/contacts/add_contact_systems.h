#pragma once

namespace Lib::Engine::ECS
{

class World;

}

namespace Mechanic::Battle::Impl::Shared
{

class CollidersFabric;

// What finds out whom shapes and projectiles touch, and triggers their effects. The world has its EffectSystem already;
// the areas must outlive it.
void AddContactSystems(Lib::Engine::ECS::World& world, CollidersFabric& areas);

}
