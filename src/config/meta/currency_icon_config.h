#pragma once

#include "config/loot/plain_drops.h"
#include "config/meta/meta_image.h"
#include "engine/assets/asset.h"
#include "engine/base/ordered_map.h"

#include <cstdint>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// The more money, the larger its heap.
class CurrencyIconConfig : public Lib::Engine::Asset
{
public:
    struct Item
    {
        std::uint32_t Amount = 0; // it shows more than this
        Image Icon;

        static void Describe(Lib::Engine::TypeBuilder<Item>& type);
    };

    // Of the largest threshold below the amount, else of the smallest. A currency without any is an error.
    Image GetIcon(Store::Model::CurrencyType type, std::uint32_t amount) const;
    // none for a currency without one
    Image GetSmallIcon(Store::Model::CurrencyType type) const;

    static void Describe(Lib::Engine::TypeBuilder<CurrencyIconConfig>& type);

private:
    Lib::Engine::Map<Store::Model::CurrencyType, std::vector<Item>> _currencies;
    Lib::Engine::Map<Store::Model::CurrencyType, Image> _smallIcons;
};

}
