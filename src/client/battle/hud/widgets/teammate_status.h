#pragma once

#include <cstdint>

namespace App::Client::Battle::Views
{

enum class TeammateStatus : std::int32_t
{
    Alive = 0,
    KnockedDown = 10,
    Dead = 20
};

}
