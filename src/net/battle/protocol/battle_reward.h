#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::System
{

// What the meta server grants for a battle.
struct BattleReward
{
    std::int32_t LootPoints = 0;
    std::int32_t BonusLootPoints = 0;
    std::int32_t LeaguePoints = 0;

    static void Describe(Lib::Engine::TypeBuilder<BattleReward>& type);
};

}
