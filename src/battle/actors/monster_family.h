#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Configs::Actor
{

// Kinds of monsters that rewards and visual effects tell apart.
enum class MonsterFamily : std::uint8_t
{
    Default = 0,
    Boars = 1,
    Zombies = 2,
    Ents = 3,
    Golems = 4,
    SuperZombies = 5,
    Spider = 6,
    Turrets = 7,
};
void Describe(Lib::Engine::EnumBuilder<MonsterFamily>& values);

}
