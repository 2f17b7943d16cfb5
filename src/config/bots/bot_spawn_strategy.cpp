/*
 * Describes when, where and how many bots enter a battle, along with the names of the places to
 * choose from.
 */
#include "config/bots/bot_spawn_strategy.h"

#include "config/bots/bot_generator_config.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

// An enum can't have a static member, so its description is a free function in the enum's
// namespace. A new strategy has to be listed here as well as in the enum.
void Describe(Lib::Engine::EnumBuilder<DeploymentStrategy>& values)
{
    values.Define({VALUE(RandomPosition), VALUE(RandomSpawnPointWithoutHuman), VALUE(NearHumanPlayer),
                   VALUE(RandomSpawnPointFromAvailableList), VALUE(RoundRobin)});
}

void BotSpawnStrategy::Describe(Lib::Engine::TypeBuilder<BotSpawnStrategy>& type)
{
    type.Define<Lib::Engine::Asset>({
        FIELD(SpawnTimeRange),
        FIELD(SpawnTimeRangeTeammatesAfterLeader),
        FIELD(DeploymentStrategy),
        FIELD(IgnoreBotBankConfig),
        FIELD(BotGeneratorConfig),
        FIELD(Amount),
    });
}

}
