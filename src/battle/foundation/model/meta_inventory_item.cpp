/*
 * Builds inventory items and answers what screens ask of them, falling back to the config for a
 * colour or model the item doesn't set itself.
 */
#include "battle/foundation/model/meta_inventory_item.h"

#include "config/items/item_color_config.h"
#include "config/items/wearable_item_config.h"

namespace Mechanic::Inventory::Model
{

using Lib::Engine::Deref;

MetaInventoryItem::MetaInventoryItem(std::uint32_t id, const Configs::AWearableMetaItemConfig& config, bool isBlocked)
    : AMetaInventoryEntityWithConfig(id, &config, isBlocked)
{}

// Id 0 makes it count as not owned. The config may be null here, but then MetaUid and the defaults
// for colour and model can't be asked for.
MetaInventoryItem::MetaInventoryItem(const Configs::AWearableMetaItemConfig* config, std::int32_t level,
                                     std::int32_t experience)
    : AMetaInventoryEntityWithConfig(0, config, false),
      Experience(experience)
{
    Level = level;
}

MetaInventoryItem MetaInventoryItem::FromConfig(const Configs::AWearableMetaItemConfig& config, bool isBlocked)
{
    MetaInventoryItem item(0, config, isBlocked);
    item.IsViewed = true;
    return item;
}

const Configs::ItemColorConfig* MetaInventoryItem::ColorOrDefault() const
{
    return Color ? Color : Deref(Config).DefaultColorConfig.Config();
}

const Configs::AItemModelConfigBase* MetaInventoryItem::ModelOrDefault() const
{
    return Model ? Model : Deref(Config).DefaultModelConfigBase();
}

float MetaInventoryItem::ExperienceProgress() const
{
    if (!Config)
        return 0;
    // The last level has no requirement to divide by: with two requirements that is level 3.
    if (Level == std::ssize(Config->ExperienceRequirementPerLevel) + 1)
        return 1;
    // Both are converted first, as whole numbers would divide to 0 until the bar is full: 50 of
    // 200 gives 0.25.
    return float(Experience) / float(Config->GetExperienceRequirementForLevel(Level));
}

std::string MetaInventoryItem::ToString() const { return Lib::Engine::Format("MetaItem({0}, {1})", Id, MetaUid()); }

}
