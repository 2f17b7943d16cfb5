#include "battle/match/loot/loot_category.h"

#include "config/game_config/game_config_provider.h"
#include "config/scenarios/death_zone_config.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared
{

std::uint32_t LootCategoryOfStage(std::int32_t stage)
{
    auto& zone = *Configs::GameConfigProvider::Instance().GetGameConfig().DeathZone;
    return zone.GetDeathZoneStage(std::min(stage, zone.StatesCount() - 1)).LootDropCategory;
}

}
