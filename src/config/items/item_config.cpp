#include "config/items/item_config.h"

#include "config/loot/loot_config.h"
#include "engine/base/checked.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::Deref;

bool IItemConfig::IsVisibleOnMap() const { return Deref(LootConfig()).IsVisibleOnMinimap; }
bool IItemConfig::IsAlwaysVisibleOnMap() const { return Deref(LootConfig()).IsAlwaysVisibleOnMinimap; }

void IItemConfig::Describe(Lib::Engine::TypeBuilder<IItemConfig>& type) { type.Define<Lib::Engine::Asset>({}); }

}
