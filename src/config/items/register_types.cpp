#include "config/register_types.h"
#include "config/ab/ab_config.h"
#include "config/items/gear_score_config.h"
#include "config/items/item_color_config.h"
#include "config/items/item_configs.h"
#include "config/items/item_fuse_config.h"
#include "config/items/item_model_config.h"
#include "config/items/items_config.h"
#include "config/items/set_items_config.h"
#include "engine/describe/type_table.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::Asset;
using Lib::Engine::TypeBuilder;

void Describe(Lib::Engine::EnumBuilder<ItemSlot>& values)
{
    values.Define({VALUE(None), VALUE(Body), VALUE(Head), VALUE(Legs), VALUE(Ring), VALUE(Wings), VALUE(Weapon)});
}

// their members are still to come
void HeadItemConfig::Describe(TypeBuilder<HeadItemConfig>& type) { type.Define<AWearableMetaItemConfig>({}); }
void BodyItemConfig::Describe(TypeBuilder<BodyItemConfig>& type) { type.Define<AWearableMetaItemConfig>({}); }
void LegsItemConfig::Describe(TypeBuilder<LegsItemConfig>& type) { type.Define<AWearableMetaItemConfig>({}); }
void RingItemConfig::Describe(TypeBuilder<RingItemConfig>& type) { type.Define<AWearableMetaItemConfig>({}); }
void WingsItemConfig::Describe(TypeBuilder<WingsItemConfig>& type) { type.Define<AWearableMetaItemConfig>({}); }
void AItemModelConfigBase::Describe(TypeBuilder<AItemModelConfigBase>& type) { type.Define<Asset, IABConfig>({}); }
void HeadItemModelConfig::Describe(TypeBuilder<HeadItemModelConfig>& type) { type.Define<AItemModelConfigBase>({}); }
void BodyItemModelConfig::Describe(TypeBuilder<BodyItemModelConfig>& type) { type.Define<AItemModelConfigBase>({}); }
void LegsItemModelConfig::Describe(TypeBuilder<LegsItemModelConfig>& type) { type.Define<AItemModelConfigBase>({}); }
void ItemColorConfig::Describe(TypeBuilder<ItemColorConfig>& type) { type.Define<Asset, IABConfig>({}); }
void SetItemsConfig::Describe(TypeBuilder<SetItemsConfig>& type) { type.Define<Asset, IABConfig>({}); }
void ItemsConfig::Describe(TypeBuilder<ItemsConfig>& type) { type.Define<Asset, IABConfig>({}); }
void ItemFuseConfig::Describe(TypeBuilder<ItemFuseConfig>& type) { type.Define<Asset, IABConfig>({}); }
void GearScoreConfig::Describe(TypeBuilder<GearScoreConfig>& type) { type.Define<Asset, IABConfig>({}); }

}

namespace Mechanic
{

void RegisterItemsConfigs(Lib::Engine::TypeTable& types)
{
    using namespace Battle::Impl::Shared::Configs;

    types.Add<ItemSlot>();
    types.Add<AWearableItemConfig>();
    types.Add<AWearableMetaItemConfig>();
    types.Add<HeadItemConfig>();
    types.Add<BodyItemConfig>();
    types.Add<LegsItemConfig>();
    types.Add<RingItemConfig>();
    types.Add<WingsItemConfig>();
    types.Add<AItemModelConfigBase>();
    types.Add<HeadItemModelConfig>();
    types.Add<BodyItemModelConfig>();
    types.Add<LegsItemModelConfig>();
    types.Add<ItemColorConfig>();
    types.Add<SetItemsConfig>();
    types.Add<ItemsConfig>();
    types.Add<ItemFuseConfig>();
    types.Add<GearScoreConfig>();
}

}
