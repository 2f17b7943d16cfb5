#pragma once

#include "config/items/item_slot.h"
#include "engine/assets/asset.h"
#include "engine/base/ordered_map.h"

#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// What levelling an item gives and costs.
class ItemFuseConfig : public Lib::Engine::Asset
{
public:
    struct LevelUpSettings
    {
        // the share of a sacrificed item's experience that the other one gets
        float ExperienceExtractionEfficiency = 0.5f;

        // The fee is the product of these. What is missing counts as 1.
        float FeeMult = 1;
        Lib::Engine::Map<ItemSlot, float> FeeMultBySlot;
        std::vector<std::vector<float>> FeeMultByGradeAndLevel{5, std::vector<float>(4)}; // both from 1 on

        static void Describe(Lib::Engine::TypeBuilder<LevelUpSettings>& type);
    };

    LevelUpSettings LevelUp;

    static void Describe(Lib::Engine::TypeBuilder<ItemFuseConfig>& type);
};

}
