#include "config/register_types.h"

#include "config/ab/ab_config.h"
#include "engine/describe/type_table.h"

namespace Mechanic
{

void RegisterConfigTypes(Lib::Engine::TypeTable& types)
{
    types.Add<IImportableConfig>();
    types.Add<IABConfig>();

    RegisterLootConfigs(types);
    RegisterItemsConfigs(types);
    RegisterAbilitiesConfigs(types);
    RegisterClassesConfigs(types);
    RegisterActorsConfigs(types);
    RegisterScenariosConfigs(types);
    RegisterBattleRulesConfigs(types);
    RegisterBotsConfigs(types);
    RegisterMetaConfigs(types);
}

}
