#include "config/meta/store_config.h"

#include "config/ab/ab_config.h"
#include "config/meta/crate_config.h"
#include "engine/describe/type_builder.h"
#include "engine/render/sprite.h"
#include "engine/scene/scene_node.h"

#include <fmt/format.h>

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::TypeBuilder;
using Store::Model::StoreProductType;

bool StoreProductConfig::NeedsRealPayment() const
{
    using enum StoreProductType;
    return ProductType == Hard || ProductType == BattlePass || ProductType == BattlePassPlus;
}

std::string StoreProductConfig::GetLocalizedPrice() const
{
    return fmt::format("{} {}.{:02}", RealCurrency, Price.Amount / 100, Price.Amount % 100);
}

const std::string& StoreProductConfig::MetaUid() const
{
    return ProductType == StoreProductType::Crate ? CrateConfig->MetaUid : _metaUid;
}

std::string StoreProductConfig::Title() const
{
    return ProductType == StoreProductType::Crate ? "{{" + CrateConfig->Title() + "}}" : _title;
}

const std::vector<StoreProductConfig*>& StoreConfig::Products() const
{
    if (!_cachedProducts)
    {
        _cachedProducts.emplace();
        for (auto& product : _products)
            if (product)
                _cachedProducts->push_back(product.Config());
    }
    return *_cachedProducts;
}

StoreProductConfig* StoreConfig::GetByMetaUid(std::string_view metaUid) const
{
    for (auto* product : Products())
        if (product->MetaUid() == metaUid)
            return product;
    return nullptr;
}

std::vector<StoreProductConfig*> StoreConfig::GetProductsByType(StoreProductType productType) const
{
    auto products = Products();
    std::erase_if(products, [&](auto* product) { return product->ProductType != productType; });
    return products;
}

void ProductPrice::Describe(TypeBuilder<ProductPrice>& type)
{
    type.Define({FIELD(CurrencyType), FIELD(Amount), FIELD(DiscountPercent)});
}

void StoreProductConfig::Describe(TypeBuilder<StoreProductConfig>& type)
{
    type.Define<Asset, IABConfig>({
        FIELD(_title),
        FIELD(Icon, .Json = "_icon"),
        FIELD(_metaUid),
        FIELD(ProductType),
        FIELD(Amount),
        FIELD(CrateConfig),
        FIELD(HintsDescriptionForFlags),
        FIELD(Price),
        FIELD(Attributes),
    });
}

void StoreConfig::Describe(TypeBuilder<StoreConfig>& type) { type.Define<Asset, IABConfig>({FIELD(_products)}); }

}
