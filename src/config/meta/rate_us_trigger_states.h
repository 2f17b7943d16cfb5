#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// Why the player is asked for a rating.
enum class RateUsTriggerStates : std::int32_t
{
    None = 0,
    Manual = 1,
    AutoBattleWin = 2,
    AutoRareDrop = 3,
    AutoIn1Hour = 4,
    Auto10Battles = 5,
    AutoX2Time = 6,
};
void Describe(Lib::Engine::EnumBuilder<RateUsTriggerStates>& values);

}
