#include "config/register_types.h"
#include "config/loot/loot_config.h"
#include "config/loot/loot_drop.h"
#include "config/loot/loot_drop_table.h"
#include "config/loot/plain_drops.h"
#include "config/loot/player_loot_drop_table.h"
#include "engine/describe/type_builder.h"

namespace Mechanic
{

void RegisterLootConfigs(Lib::Engine::TypeTable& types)
{
    using namespace Battle::Impl::Shared::Configs;

    types.Add<ILootDropTableMember>();
    types.Add<ILootDrop>();
    types.Add<ABLootDropTable>();
    types.Add<ABLootConfig>();
    types.Add<ABItemColorConfig>();
    types.Add<ABPlayerClassConfig>();
    types.Add<LootConfig>();
    types.Add<APlainDrop>();
    types.Add<CurrencyDrop>();
    types.Add<ClassTokenDrop>();
    types.Add<BattlePassDrop>();
    types.Add<BattlePassLevelsDrop>();
    types.Add<LootDropTableCategory>();
    types.Add<LootDropTable::ADropItem>();
    types.Add<LootDropTable::DropItem>();
    types.Add<LootDropTable>();
    types.Add<PlayerLootDropTable>();
}

}
