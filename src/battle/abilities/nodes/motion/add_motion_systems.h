#pragma once

namespace Lib::Engine::ECS
{

class World;

}

namespace Mechanic::Battle::Impl::Shared
{

// What lets effects move, turn, resize, throw and tie others. The world has its EffectSystem already.
void AddMotionSystems(Lib::Engine::ECS::World& world);

}
