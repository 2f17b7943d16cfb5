/*
 * Turns a drop in flight into the component of lying loot, with model and color as resource ids;
 * position and origin aren't part of it.
 */
#include "battle/match/loot/loot_spawn_data.h"

#include "config/items/item_color_config.h"
#include "config/items/item_model_config.h"

namespace Mechanic::Battle::Impl::Server::Loot
{

using namespace Shared::Configs;

Shared::Component::Loot::LootComponent LootSpawnData::ToComponent() const
{
    return {LootConfigId, Level, ResourceId<AItemModelConfigBase>::GetId(Model),
            ResourceId<ItemColorConfig>::GetId(Color)};
}

}
