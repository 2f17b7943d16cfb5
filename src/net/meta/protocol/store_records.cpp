/*
 * Describes offers and products, and builds, compares and hashes a StoreProduct. FromProductConfig
 * is the way from a config to a product; equality and hash let products serve as keys, and must
 * agree on the members they use.
 */
#include "net/meta/protocol/store_records.h"

#include "config/meta/store_config.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Store::Model
{

void Describe(Lib::Engine::EnumBuilder<OfferStatus>& values)
{
    values.Define({VALUE(New, "new"), VALUE(Expired, "expired"), VALUE(Done, "done"), VALUE(Error, "error")});
}

void Describe(Lib::Engine::EnumBuilder<StoreProductCategory>& values)
{
    // No texts are given here, as StoreProduct's fields below have no JSON names either.
    values.Define({VALUE(Unknown), VALUE(Offer), VALUE(Product)});
}

void OfferData::TemplateParams::ContentItem::Describe(Lib::Engine::TypeBuilder<ContentItem>& type)
{
    type.Define({
        FIELD(Id, .Json = "id"),
        FIELD(Params, .Json = "params"),
    });
}

void OfferData::TemplateParams::Describe(Lib::Engine::TypeBuilder<TemplateParams>& type)
{
    type.Define({
        FIELD(ImageUrls, .Json = "image"),
        FIELD(TextKeys, .Json = "text"),
        FIELD(Content, .Json = "content"),
        FIELD(Featuring, .Json = "featuring"),
    });
}

void OfferData::Describe(Lib::Engine::TypeBuilder<OfferData>& type)
{
    // Mind the crossed names: Content is "params" here, while "content" is a member of
    // TemplateParams.
    type.Define({
        FIELD(Uuid, .Json = "uuid"),
        FIELD(Sku, .Json = "sku"),
        FIELD(Discount, .Json = "discount"),
        FIELD(Preset, .Json = "preset"),
        FIELD(Title, .Json = "title"),
        FIELD(ExpireAt, .Json = "expire_at"),
        FIELD(Content, .Json = "params"),
        FIELD(UiParams, .Json = "ui_params"),
    });
}

void StoreProduct::Describe(Lib::Engine::TypeBuilder<StoreProduct>& type)
{
    type.Define({
        FIELD(Sku),
        FIELD(OriginSku),
        FIELD(ProductCategory),
        FIELD(ProductGuid),
    });
}

StoreProduct StoreProduct::FromProductConfig(const Battle::Impl::Shared::Configs::StoreProductConfig& config)
{
    // Offer is not a possible outcome, since a config doesn't describe an offer.
    const auto category = config.NeedsRealPayment() ? StoreProductCategory::Product : StoreProductCategory::Unknown;
    // The values follow the order of the members' declaration; the last one leaves the Guid at its
    // default.
    return {config.MetaUid(), config.OriginMetaUid(), category, {}};
}

bool StoreProduct::operator==(const StoreProduct& other) const
{
    // OriginSku is left out, so GetHashCode must leave it out too: equal products need equal
    // hashes.
    return Sku == other.Sku && ProductCategory == other.ProductCategory && ProductGuid == other.ProductGuid;
}

std::size_t StoreProduct::GetHashCode() const
{
    // The product is taken before the XOR. Were the SKU's hash 10 and the category Offer, this
    // would be 3970 ^ 1 = 3971. Overflow just wraps, as size_t is unsigned.
    const auto hash = std::hash<std::string>()(Sku) * 397 ^ static_cast<std::size_t>(ProductCategory);
    return hash * 397 ^ std::hash<Lib::Engine::Guid>()(ProductGuid);
}

}
