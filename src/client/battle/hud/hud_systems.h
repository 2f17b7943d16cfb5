#pragma once

namespace Lib::Engine::ECS
{
class World;
}

namespace Mechanic::Battle::Impl::Client::System
{

// Those that drive the HUD's controls. Without prediction no button is told whether it can cast.
void AddHudSystems(Lib::Engine::ECS::World& world, bool hasPrediction);

}
