#pragma once

namespace Lib::Engine::ECS
{
class World;
}

namespace Mechanic::Battle::Impl::Client::System
{

// Those that drive the HUD's controls. Unless the prediction has been added, no button is told whether it can cast.
void AddHudSystems(Lib::Engine::ECS::World& world);

}
