/*
 * Declares the store's calls, from the player's balance to the opening of crates, with their
 * answers. A GET or POST request names its answer class, and a second one where failures need
 * their own. Purchases and the opening of a crate by id have answers that know their request, so
 * that a listener gets back to what was bought through TypedRequest. The other answers carry just
 * their result.
 */
#pragma once

// Money, offers, products and crates.

#include "engine/base/guid.h"
#include "net/meta/protocol/meta_loot.h"
#include "net/meta/protocol/server_response_base.h"
#include "net/meta/protocol/store_records.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Api::Protocol::Message::HttpCalls
{

// Declared ahead for the answers that take them as template arguments; the full requests follow
// the answers, from which they in turn derive their base.
struct OfferPurchaseRequest;
struct OpenCrateRequest;
struct ProductPurchaseRequest;
struct PurchaseLootBoxRequest;

}

namespace Api::Protocol::Message::HttpResponse::Models
{

struct CurrenciesData
{
    std::int32_t ArmorExperience = 0;
    std::int32_t LootPoints = 0;

    static void Describe(Lib::Engine::TypeBuilder<CurrenciesData>& type);
};

struct PlayerCurrencies
{
    // The member bears the name of its type, so the type is written with Models::. Unqualified,
    // the name would change its meaning within the struct, which compilers may reject.
    Models::CurrenciesData CurrenciesData;
    std::int32_t SoftCurrency = 0;
    std::int32_t HardCurrency = 0;

    static void Describe(Lib::Engine::TypeBuilder<PlayerCurrencies>& type);
};

struct OfferPurchaseResult
{
    // What the purchase brought; Offers beside it is a list to show next, not a part of the loot.
    std::vector<MetaLoot> Loot;
    std::vector<Mechanic::Store::Model::OfferData> Offers; // those that the player has now

    static void Describe(Lib::Engine::TypeBuilder<OfferPurchaseResult>& type);
};

struct ProductPurchaseResult
{
    std::int32_t Amount = 0;
    std::string Reward;

    static void Describe(Lib::Engine::TypeBuilder<ProductPurchaseResult>& type);
};

// How many ads were watched for the crate, and how many it takes.
struct AdsMegacrateInfoResult
{
    std::int32_t ImpressionsCurrent = 0;
    // 0 until a result is read, so don't divide by it unchecked when showing progress.
    std::int32_t ImpressionsRequired = 0;
    std::string CrateMetaUid;

    static void Describe(Lib::Engine::TypeBuilder<AdsMegacrateInfoResult>& type);
};

}

namespace Api::Protocol::Message::HttpResponse
{

struct CurrencyResponse final : ServerResponseBaseWithResult<Models::PlayerCurrencies>
{};

struct OfferListResponse final : ServerResponseBaseWithResult<std::vector<Mechanic::Store::Model::OfferData>>
{};

struct OfferInfoResponse final : ServerResponseBaseWithResult<Mechanic::Store::Model::OfferData>
{};

struct OfferPurchaseResponse final
    : ServerResponseBaseWithResult<Models::OfferPurchaseResult, HttpCalls::OfferPurchaseRequest>
{};

// Lets a listener tell which offer failed: TypedRequest still holds the whole product.
struct OfferPurchaseFailedResponse final : ServerResponseBaseWithRequest<HttpCalls::OfferPurchaseRequest>
{};

struct ProductPurchaseResponse final
    : ServerResponseBaseWithResult<Models::ProductPurchaseResult, HttpCalls::ProductPurchaseRequest>
{};

struct ProductPurchaseFailedResponse final : ServerResponseBaseWithRequest<HttpCalls::ProductPurchaseRequest>
{};

// An empty list is still a result: HasResult asks whether "result" came, not whether there is loot
// in it.
struct PurchaseLootboxResponse final
    : ServerResponseBaseWithResult<std::vector<Models::MetaLoot>, HttpCalls::PurchaseLootBoxRequest>
{};

struct OpenCrateResponse final
    : ServerResponseBaseWithResult<std::vector<Models::MetaLoot>, HttpCalls::OpenCrateRequest>
{};

struct AdsMegacrateInfoResponse final : ServerResponseBaseWithResult<Models::AdsMegacrateInfoResult>
{};

// Knows no request, and so can't tell which crate it was; AdsMegacrateInfoResult has that id.
struct AdsMegacrateOpenResponse final : ServerResponseBaseWithResult<std::vector<Models::MetaLoot>>
{};

}

namespace Api::Protocol::Message::HttpCalls
{

struct CurrencyRequest final : GetRequest<HttpResponse::CurrencyResponse>
{
    std::string RequestPath() const override { return "private/v1/bank/"; }
};

struct OfferListRequest final : GetRequest<HttpResponse::OfferListResponse>
{
    std::string RequestPath() const override { return "private/v1/offers/"; }
};

struct OfferInfoRequest final : GetRequest<HttpResponse::OfferInfoResponse>
{
    // Part of the path, not of a body. Set it before RequestPath is called, or the path holds a
    // default Guid.
    Lib::Engine::Guid OfferId;

    OfferInfoRequest() = default;
    explicit OfferInfoRequest(Lib::Engine::Guid offerId);

    std::string RequestPath() const override { return "private/v1/offers/" + OfferId.ToString() + "/"; }
};

struct OfferPurchaseRequest final
    : PostRequest<HttpResponse::OfferPurchaseResponse, HttpResponse::OfferPurchaseFailedResponse>
{
    // Only ProductGuid goes out, within the path. The rest is for those who hear the answer.
    Mechanic::Store::Model::StoreProduct Product;

    OfferPurchaseRequest() = default;
    explicit OfferPurchaseRequest(Mechanic::Store::Model::StoreProduct product);

    std::string RequestPath() const override
    {
        // Needs a product that is an offer. One from StoreProduct::FromProductConfig has a default
        // Guid, and the path would name no offer.
        return "private/v3/offers/" + Product.ProductGuid.ToString() + "/purchase/";
    }
};

struct ProductPurchaseRequest final
    : PostRequest<HttpResponse::ProductPurchaseResponse, HttpResponse::ProductPurchaseFailedResponse>
{
    // Sku and OriginSku are what is sent. They are copies from the constructor, so a later change
    // to Product doesn't reach them, and after the default constructor they must be set by hand.
    std::string Sku;
    std::string OriginSku;
    Mechanic::Store::Model::StoreProduct Product; // stays here, for whoever hears the answer

    ProductPurchaseRequest() = default;
    explicit ProductPurchaseRequest(Mechanic::Store::Model::StoreProduct product);

    std::string RequestPath() const override { return "private/v2/store/purchase/"; }

    static void Describe(Lib::Engine::TypeBuilder<ProductPurchaseRequest>& type);
};

struct PurchaseLootBoxRequest final : PostRequest<HttpResponse::PurchaseLootboxResponse>
{
    // An answer's TypedRequest still gives it to the listener.
    std::string CrateMetaUid; // not sent: the server picks the crate

    PurchaseLootBoxRequest() = default;
    explicit PurchaseLootBoxRequest(std::string crateMetaUid);

    std::string RequestPath() const override { return "/private/v2/store/purchase_lootbox/"; }
};

// Unlike PurchaseLootBoxRequest, this one does tell the server which crate is meant.
struct OpenCrateRequest final : PostRequest<HttpResponse::OpenCrateResponse>
{
    std::string CrateMetaUid;

    OpenCrateRequest() = default;
    explicit OpenCrateRequest(std::string crateMetaUid);

    std::string RequestPath() const override { return "/private/v2/crate/open/"; }

    static void Describe(Lib::Engine::TypeBuilder<OpenCrateRequest>& type);
};

struct AdsMegacrateInfoRequest final : GetRequest<HttpResponse::AdsMegacrateInfoResponse>
{
    std::string RequestPath() const override { return "/private/v1/ads/megacrate"; }
};

// A POST without members: it names neither the crate nor the number of ads watched.
struct AdsMegacrateOpenRequest final : PostRequest<HttpResponse::AdsMegacrateOpenResponse>
{
    std::string RequestPath() const override { return "/private/v1/ads/megacrate/open"; }
};

}
