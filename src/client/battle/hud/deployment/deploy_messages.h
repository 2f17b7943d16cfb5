#pragma once

#include <cstdint>

// What the deployment screen says on the bus.
namespace App::Client::Battle::Views
{

struct StartPositionSelectMessage
{
    std::int32_t PositionId = 0;
};

// The player has pressed the button.
struct DeployMessage
{};

// The screen has closed: the player sees the battle.
struct DeployViewHidden
{};

}
