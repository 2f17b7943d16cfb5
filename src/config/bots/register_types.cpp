/*
 * Enters the bots' configs into the type table. Each type comes after those in this list that it
 * refers to, such as BotPreset after its goals, considerations and preferences, and
 * BotSpawnStrategy after BotGeneratorConfig.
 */
#include "config/register_types.h"
#include "config/bots/bot_commander_preset.h"
#include "config/bots/bot_config.h"
#include "config/bots/bot_generator_config.h"
#include "config/bots/bot_preferences.h"
#include "config/bots/bot_preset.h"
#include "config/bots/bot_spawn_strategy.h"
#include "engine/describe/type_builder.h"

namespace Mechanic
{

void RegisterBotsConfigs(Lib::Engine::TypeTable& types)
{
    using namespace Battle::Impl::Shared::Configs;

    types.Add<BotPreferences>();
    types.Add<ABotGoal>();
    types.Add<Battle::Impl::Server::Bots::IBotConsideration>();
    types.Add<BotPreset>();
    types.Add<ABotSquadGoal>();
    types.Add<BotCommanderPreset>();
    types.Add<BotConfig>();
    types.Add<BotGeneratorConfig>();
    types.Add<BotSpawnStrategy>();
}

}
