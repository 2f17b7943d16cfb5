#pragma once

#include "engine/base/date_time.h"
#include "meta/names.h"
#include "net/meta/protocol/store_records.h"

#include <span>

namespace Mechanic::Battle::Impl::Shared::Configs
{

class OfferConfig;

}

namespace Mechanic::Store::Model
{

// Something that only this player can buy, for a while. Offers with one id are equal.
class Offer
{
public:
    struct TemplateParams
    {
        struct ContentItem
        {
            std::string MetaUid;
            std::vector<std::string> Params;
        };

        Lib::Engine::Map<std::string, std::string> ImageUrls;
        Lib::Engine::Map<std::string, std::string> TextKeys;
        std::vector<ContentItem> ContentItems;
        std::vector<std::string> FeaturingItems;
    };

    OfferStatus Status = OfferStatus::New;
    std::string Price; // as it is shown; screens hide an offer without one
    float Discount = 0;
    std::string Sku;
    std::string OfferNameKey;
    Lib::Engine::Guid OfferId;
    const Meta::Configs::OfferConfig* Config = nullptr;
    Lib::Engine::Map<std::string, std::string> Content;
    TemplateParams OfferTemplateParams;

    // An expiry that is no date is an ArgumentError.
    explicit Offer(const OfferData& data);

    Lib::Engine::DateTimeOffset ExpireAt() const { return _expireAt; }

    // also makes it New or Expired
    void SetExpireAt(Lib::Engine::DateTimeOffset expireAt);

    bool operator==(const Offer& other) const { return OfferId == other.OfferId; }

private:
    Lib::Engine::DateTimeOffset _expireAt;
};

StoreProduct FromOffer(const Offer& offer);

// In the server's order, each id once. Copies of a list, and screens, share its offers and see their status change.
class OffersList
{
public:
    // One that can't be read is logged and left out.
    static OffersList DataToOffer(std::span<const OfferData> records);

    const std::vector<std::shared_ptr<Offer>>& GetOffers() const { return _offers; }

    // none for an unknown one
    std::shared_ptr<Offer> Find(Lib::Engine::Guid offerId) const;

    void AddOfferElement(std::shared_ptr<Offer> offer);

    // An unknown one is ignored.
    void UpdateOfferStatus(Lib::Engine::Guid offerId, OfferStatus status = OfferStatus::Expired);

private:
    std::vector<std::shared_ptr<Offer>> _offers;
};

}
