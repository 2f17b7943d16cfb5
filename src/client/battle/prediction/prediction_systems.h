#pragma once

namespace Lib::Engine::ECS
{
class World;
}

namespace Mechanic::Battle::Impl::Client
{

// Commands, their prediction, and the reports on the line. The world must have its CreateIdentitySystem. Where players
// are tagged as bots, commands are empty and nothing is predicted.
void AddInputAndPredictionSystems(Lib::Engine::ECS::World& world);

}
