#include "config/register_types.h"
#include "config/ab/ab_config.h"
#include "config/loot/general_loot_config.h"
#include "config/loot/loot_config.h"
#include "config/loot/loot_drop.h"
#include "config/loot/loot_drop_table.h"
#include "config/loot/player_loot_drop_table.h"
#include "engine/describe/type_table.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::Asset;
using Lib::Engine::TypeBuilder;

// their members are still to come
void LootDropTable::Describe(TypeBuilder<LootDropTable>& type) { type.Define<Asset, IABConfig>({}); }
void PlayerLootDropTable::Describe(TypeBuilder<PlayerLootDropTable>& type) { type.Define<Asset, IABConfig>({}); }

}

namespace Mechanic
{

void RegisterLootConfigs(Lib::Engine::TypeTable& types)
{
    using namespace Battle::Impl::Shared::Configs;

    types.Add<GeneralLootConfig>();
    types.Add<ILootDropTableMember>();
    types.Add<ILootDrop>();
    types.Add<ABLootDropTable>();
    types.Add<ABLootConfig>();
    types.Add<ABItemColorConfig>();
    types.Add<ABPlayerClassConfig>();
    types.Add<LootConfig>();
    types.Add<LootDropTable>();
    types.Add<PlayerLootDropTable>();
}

}
