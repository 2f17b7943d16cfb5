#pragma once

#include <memory>

namespace Lib::Engine::ECS
{
class World;
}

namespace App::Client::Battle
{

class BattleFacade;

// The world of one battle with all its systems. It is the one that scene nodes join, and runs from the next frame on.
//
// The facade is still being made, and no scene is there: systems ask for either only when they update.
std::unique_ptr<Lib::Engine::ECS::World> CreateClientWorld(const BattleFacade& facade);

}
