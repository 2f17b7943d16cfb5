#pragma once

#include "battle/foundation/model/meta_inventory_item.h"
#include "config/items/item_fuse_config.h"

#include <cstdint>
#include <span>

namespace Mechanic::Inventory::Impl::Client
{

// What an item becomes when others are sacrificed for it, and what that costs: the screen's preview as well as the
// local meta server's booking.
class LevelUpCalculator
{
public:
    using Settings = Battle::Impl::Shared::Configs::ItemFuseConfig::LevelUpSettings;
    using Items = std::span<const Model::MetaInventoryItem>;

    struct Result
    {
        std::int32_t Fee = 0;
        std::int32_t ItemExperience = 0; // inside the new level
        std::int32_t ItemLevel = 0;
        std::int32_t LeftOverExperience = 0; // what didn't fit into the last level
        std::int32_t ExtractedExperience = 0;

        bool operator==(const Result&) const = default;
    };

    // with the settings of the game's config
    LevelUpCalculator();
    // they must outlive it
    explicit LevelUpCalculator(const Settings& settings) : _settings(&settings) {}

    // A level is left only with more experience than it requires: exactly as much fills its bar.
    Result Calculate(const Model::MetaInventoryItem& targetItem, Items components,
                     std::int32_t leftOverExperience) const;
    std::int32_t CalculateExtractedXp(Items components) const;
    float CalculateFeeForLevel(std::uint16_t grade, std::int32_t level, std::int32_t xp,
                               Battle::Impl::Shared::Configs::ItemSlot itemSlot, float itemFeeMult) const;

private:
    const Settings* _settings;
};

}
