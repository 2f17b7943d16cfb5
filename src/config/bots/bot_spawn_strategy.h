#pragma once

#include "config/forward.h"
#include "core/struct/ranges.h"
#include "engine/assets/asset.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// Where a bot enters the battle.
enum class DeploymentStrategy : std::int32_t
{
    RandomPosition = 0,
    RandomSpawnPointWithoutHuman = 1,
    NearHumanPlayer = 2,
    RandomSpawnPointFromAvailableList = 3,
    RoundRobin = 4,
};
void Describe(Lib::Engine::EnumBuilder<DeploymentStrategy>& values);

// How many bots a scenario has, when they come and where. Times are in seconds.
class BotSpawnStrategy : public Lib::Engine::Asset
{
public:
    Lib::Struct::FloatRange SpawnTimeRange{5, 40};
    Lib::Struct::FloatRange SpawnTimeRangeTeammatesAfterLeader{2, 5};
    Configs::DeploymentStrategy DeploymentStrategy = Configs::DeploymentStrategy::RandomSpawnPointWithoutHuman;
    // takes this one instead of what the bank offers
    bool IgnoreBotBankConfig = false;
    Configs::BotGeneratorConfig* BotGeneratorConfig = nullptr;
    std::uint32_t Amount = 30;

    static void Describe(Lib::Engine::TypeBuilder<BotSpawnStrategy>& type);
};

}
