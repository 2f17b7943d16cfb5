#include "config/register_types.h"
#include "config/ab/ab_config.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/classes/skills_config.h"
#include "config/classes/start_classes_config.h"
#include "engine/describe/type_table.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::Asset;
using Lib::Engine::TypeBuilder;

// their members are still to come
void PlayerClassConfig::Describe(TypeBuilder<PlayerClassConfig>& type) { type.Define<Asset, IABConfig>({}); }
void PlayerClassSetConfig::Describe(TypeBuilder<PlayerClassSetConfig>& type) { type.Define<Asset, IABConfig>({}); }
void StartClassesConfig::Describe(TypeBuilder<StartClassesConfig>& type) { type.Define<Asset, IABConfig>({}); }
void SkillsConfig::Describe(TypeBuilder<SkillsConfig>& type) { type.Define<Asset, IABConfig>({}); }

}

namespace Mechanic
{

void RegisterClassesConfigs(Lib::Engine::TypeTable& types)
{
    using namespace Battle::Impl::Shared::Configs;

    types.Add<PlayerClassConfig>();
    types.Add<PlayerClassSetConfig>();
    types.Add<StartClassesConfig>();
    types.Add<SkillsConfig>();
}

}
