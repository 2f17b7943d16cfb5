/*
 * Names the two player types; they start at 1, so zero is neither.
 */
#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

namespace Mechanic::Battle::Model
{

struct BattleViewType
{
    enum class PlayerType : std::uint8_t
    {
        PlayerMale = 1,
        PlayerFemale = 2,
    };
};
void Describe(Lib::Engine::EnumBuilder<BattleViewType::PlayerType>& values);

}
