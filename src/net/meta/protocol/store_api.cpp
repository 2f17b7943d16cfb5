/*
 * Gives the JSON names of the store's records and of the requests that send a body of their own,
 * and defines the requests' constructors. Requests without a Describe here keep their members in
 * the client or put a GUID into the path.
 */
#include "net/meta/protocol/store_api.h"

#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::HttpResponse::Models
{

void CurrenciesData::Describe(Lib::Engine::TypeBuilder<CurrenciesData>& type)
{
    type.Define({
        FIELD(ArmorExperience, .Json = "armor_exp"),
        FIELD(LootPoints, .Json = "lootpoints"),
    });
}

void PlayerCurrencies::Describe(Lib::Engine::TypeBuilder<PlayerCurrencies>& type)
{
    // Here the names say little: "default" is the soft currency and "premium" the hard one.
    type.Define({
        FIELD(CurrenciesData, .Json = "currencies"),
        FIELD(SoftCurrency, .Json = "default"),
        FIELD(HardCurrency, .Json = "premium"),
    });
}

void OfferPurchaseResult::Describe(Lib::Engine::TypeBuilder<OfferPurchaseResult>& type)
{
    type.Define({
        FIELD(Loot, .Json = "loot"),
        FIELD(Offers, .Json = "offers"),
    });
}

void ProductPurchaseResult::Describe(Lib::Engine::TypeBuilder<ProductPurchaseResult>& type)
{
    type.Define({
        FIELD(Amount, .Json = "amount"),
        FIELD(Reward, .Json = "reward"),
    });
}

void AdsMegacrateInfoResult::Describe(Lib::Engine::TypeBuilder<AdsMegacrateInfoResult>& type)
{
    // In this record "reward" is the crate's id.
    type.Define({
        FIELD(ImpressionsCurrent, .Json = "impressions_current"),
        FIELD(ImpressionsRequired, .Json = "impressions_required"),
        FIELD(CrateMetaUid, .Json = "reward"),
    });
}

}

namespace Api::Protocol::Message::HttpCalls
{

OfferInfoRequest::OfferInfoRequest(Lib::Engine::Guid offerId) : OfferId(offerId) {}

OfferPurchaseRequest::OfferPurchaseRequest(Mechanic::Store::Model::StoreProduct product) : Product(std::move(product))
{}

// Both SKUs are copied before the product is moved. Members are initialised in the order of their
// declaration, so Product must stay declared after Sku and OriginSku. Declared first, it would be
// moved into before they are read, and they would copy from an emptied argument.
ProductPurchaseRequest::ProductPurchaseRequest(Mechanic::Store::Model::StoreProduct product)
    : Sku(product.Sku),
      OriginSku(product.OriginSku),
      Product(std::move(product))
{}

void ProductPurchaseRequest::Describe(Lib::Engine::TypeBuilder<ProductPurchaseRequest>& type)
{
    // Product is left out, so it stays in the client.
    type.Define<HttpRequestBase>({
        FIELD(Sku, .Json = "product"),
        FIELD(OriginSku, .Json = "origin_sku"),
    });
}

PurchaseLootBoxRequest::PurchaseLootBoxRequest(std::string crateMetaUid) : CrateMetaUid(std::move(crateMetaUid)) {}

OpenCrateRequest::OpenCrateRequest(std::string crateMetaUid) : CrateMetaUid(std::move(crateMetaUid)) {}

void OpenCrateRequest::Describe(Lib::Engine::TypeBuilder<OpenCrateRequest>& type)
{
    // The id goes out as "crate_name".
    type.Define<HttpRequestBase>({FIELD(CrateMetaUid, .Json = "crate_name")});
}

}
