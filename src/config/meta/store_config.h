#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "config/game_config/content_attribute.h"
#include "config/loot/plain_drops.h"
#include "config/meta/store_hints.h"
#include "config/meta/store_product_type.h"
#include "engine/assets/asset.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

struct ProductPrice
{
    Store::Model::CurrencyType CurrencyType = Store::Model::CurrencyType::None;
    std::uint32_t Amount = 0; // real money in cents
    std::int32_t DiscountPercent = 0;

    static void Describe(Lib::Engine::TypeBuilder<ProductPrice>& type);
};

// One thing that the shop sells.
class StoreProductConfig : public Lib::Engine::Asset
{
public:
    static constexpr const char* RealCurrency = "USD";

    Image Icon;
    Store::Model::StoreProductType ProductType = Store::Model::StoreProductType::None;
    std::uint32_t Amount = 0;
    AB<Configs::CrateConfig> CrateConfig;                          // of a crate only
    std::vector<HintsDescriptionForFlag> HintsDescriptionForFlags; // likewise
    ProductPrice Price;
    ContentAttribute Attributes;

    // A crate has those of its config. The title is a text with keys in braces.
    const std::string& MetaUid() const;
    const std::string& OriginMetaUid() const { return MetaUid(); }
    std::string Title() const;

    // crystals and passes do
    bool NeedsRealPayment() const;
    // of real money: "USD 4.99"
    std::string GetLocalizedPrice() const;

    static void Describe(Lib::Engine::TypeBuilder<StoreProductConfig>& type);

private:
    std::string _title;
    std::string _metaUid;
};

// What the shop sells, in the order of its tiles.
class StoreConfig : public Lib::Engine::Asset
{
public:
    // With the A/B flags of the first question, also after they have changed.
    const std::vector<StoreProductConfig*>& Products() const;
    // none for an unknown one
    StoreProductConfig* GetByMetaUid(std::string_view metaUid) const;
    std::vector<StoreProductConfig*> GetProductsByType(Store::Model::StoreProductType productType) const;

    // for a meta server, whose accounts have different flags
    const std::vector<AB<StoreProductConfig>>& ProductReferences() const { return _products; }

    static void Describe(Lib::Engine::TypeBuilder<StoreConfig>& type);

private:
    std::vector<AB<StoreProductConfig>> _products;
    mutable std::optional<std::vector<StoreProductConfig*>> _cachedProducts;
};

}
