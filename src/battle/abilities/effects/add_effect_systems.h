#pragma once

namespace Lib::Engine::ECS
{

class World;

}

namespace Mechanic::Battle::Impl::Shared::Component
{

class IdentityFabric;

}

namespace Mechanic::Battle::Impl::Shared
{

// What runs effects: graphs, lifetimes, emitters and what deaths trigger. Motions and contacts have systems of their
// own. The world has its EventComponentSystem already.
void AddEffectSystems(Lib::Engine::ECS::World& world, Component::IdentityFabric& identities);

}
