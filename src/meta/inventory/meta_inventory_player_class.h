#pragma once

#include "battle/foundation/model/meta_inventory_item.h"
#include "config/classes/player_class_config.h"

#include <optional>

namespace Mechanic::Inventory::Model
{

// A class of the player's own inventory.
struct MetaInventoryPlayerClass : AMetaInventoryEntityWithConfig<Configs::PlayerClassConfig>
{
    std::int32_t Tokens = 0; // towards the next level

    MetaInventoryPlayerClass(std::uint32_t id, const Configs::PlayerClassConfig& config, bool isBlocked)
        : AMetaInventoryEntityWithConfig(id, &config, isBlocked)
    {}

    // one that nobody owns, and that is not new
    static MetaInventoryPlayerClass FromConfig(const Configs::PlayerClassConfig& config, bool isBlocked);

    // none where no way leads up
    std::optional<std::int32_t> TokenRequirement() const;
    std::optional<std::int32_t> LevelUpFee() const;

    bool IsLevelUpAvailable() const;

    // never for a level without a fee
    bool IsLevelUpAvailableAndEnoughCurrency(std::int32_t softCurrency) const;

    // above 1 with more tokens than it takes
    float ProgressToNextLevel() const;

    const auto& BaseStats() const { return Config->GetStatsForLevel(Level); }

    std::string ToString() const;

    bool operator==(const MetaInventoryPlayerClass& other) const
    {
        return EqualsInternal(other) && Tokens == other.Tokens;
    }
};

}
