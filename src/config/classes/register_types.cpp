/*
 * Adds the config types around player classes to the type table, and defines the field list of
 * SkillsConfig.
 */
#include "config/register_types.h"
#include "config/ab/ab_config.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/classes/skills_config.h"
#include "config/classes/start_classes_config.h"
#include "engine/describe/type_builder.h"
#include "engine/describe/type_table.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::Asset;
using Lib::Engine::TypeBuilder;

void SkillsConfig::Describe(TypeBuilder<SkillsConfig>& type)
{
    // Each key is the member's name with an underscore and a small first letter, but it is a
    // separate string, so renaming a member leaves the key as it was.
    type.Define<Asset, IABConfig>({
        FIELD(DebugSkillCard, .Json = "_debugSkillCard"),
        FIELD(DefaultManeuver, .Json = "_defaultManeuver"),
        FIELD(DefaultTutorialVideo, .Json = "_defaultTutorialVideo"),
    });
}

}

namespace Mechanic
{

void RegisterClassesConfigs(Lib::Engine::TypeTable& types)
{
    using namespace Battle::Impl::Shared::Configs;

    // StartClassType is an enum and gets its entry like the classes. The nested StartClass struct
    // gets none here.
    types.Add<PlayerClassConfig>();
    types.Add<PlayerClassSetConfig>();
    types.Add<StartClassType>();
    types.Add<StartClassesConfig>();
    types.Add<SkillsConfig>();
}

}
