#include "config/register_types.h"
#include "config/ab/ab_config.h"
#include "config/bots/bot_config.h"
#include "config/bots/bot_generator_config.h"
#include "config/bots/bot_spawn_strategy.h"
#include "engine/describe/type_table.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::Asset;
using Lib::Engine::TypeBuilder;

// their other members are still to come
void BotConfig::Describe(TypeBuilder<BotConfig>& type) { type.Define<Asset, IABConfig>({FIELD(StatsModifier)}); }
void BotGeneratorConfig::Describe(TypeBuilder<BotGeneratorConfig>& type)
{
    type.Define<Asset, IABConfig>({FIELD(BotConfig)});
}

}

namespace Mechanic
{

void RegisterBotsConfigs(Lib::Engine::TypeTable& types)
{
    using namespace Battle::Impl::Shared::Configs;

    types.Add<BotConfig>();
    types.Add<BotGeneratorConfig>();
    types.Add<DeploymentStrategy>();
    types.Add<BotSpawnStrategy>();
}

}
