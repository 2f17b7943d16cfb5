#include "config/register_types.h"
#include "config/ab/ab_config.h"
#include "config/bots/bot_generator_config.h"
#include "engine/describe/type_table.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::Asset;
using Lib::Engine::TypeBuilder;

// their members are still to come
void BotGeneratorConfig::Describe(TypeBuilder<BotGeneratorConfig>& type) { type.Define<Asset, IABConfig>({}); }

}

namespace Mechanic
{

void RegisterBotsConfigs(Lib::Engine::TypeTable& types)
{
    using namespace Battle::Impl::Shared::Configs;

    types.Add<BotGeneratorConfig>();
}

}
