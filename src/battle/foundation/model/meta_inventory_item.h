#pragma once

#include "battle/foundation/model/meta_inventory_entity.h"
#include "config/forward.h"

namespace Mechanic::Inventory::Model
{

namespace Configs = Battle::Impl::Shared::Configs;

// An item of the player's own inventory, outside of battles.
struct MetaInventoryItem : AMetaInventoryEntityWithConfig<Configs::AWearableMetaItemConfig>
{
    std::int32_t Experience = 0; // inside its level

    // none for those of its config
    const Configs::ItemColorConfig* Color = nullptr;
    const Configs::AItemModelConfigBase* Model = nullptr;

    MetaInventoryItem(std::uint32_t id, const Configs::AWearableMetaItemConfig& config, bool isBlocked);

    // all that a level-up asks of it
    MetaInventoryItem(const Configs::AWearableMetaItemConfig* config, std::int32_t level = 1,
                      std::int32_t experience = 0);

    // one that nobody owns, and that is not new
    static MetaInventoryItem FromConfig(const Configs::AWearableMetaItemConfig& config, bool isBlocked);

    const Configs::ItemColorConfig* ColorOrDefault() const;
    const Configs::AItemModelConfigBase* ModelOrDefault() const;

    // how full the bar of its level is; that of the last level always
    float ExperienceProgress() const;

    std::string ToString() const;

    bool operator==(const MetaInventoryItem& other) const
    {
        return EqualsInternal(other) && Experience == other.Experience && Color == other.Color && Model == other.Model;
    }
};

}
