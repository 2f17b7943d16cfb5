#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

namespace Mechanic::Store::Model
{

// What players buy and win.
enum class StoreProductType : std::int32_t
{
    None = 0,
    Hard = 1,
    Soft = 2,
    Crate = 3,
    BattlePassLevel = 4,
    BattlePass = 5,
    BattlePassPlus = 6,
};
void Describe(Lib::Engine::EnumBuilder<StoreProductType>& values);

}
