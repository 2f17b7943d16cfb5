#include "meta/store/offer.h"

#include "config/game_config/game_config.h"
#include "config/meta/offers_config.h"
#include "config/meta/store_config.h"
#include "core/basis/rfc3339_date_time.h"
#include "core/logging/debug_logger.h"

namespace Mechanic::Store::Model
{

using namespace Lib::Engine;

static Offer::TemplateParams ToTemplateParams(const OfferData::TemplateParams& data)
{
    Offer::TemplateParams params{data.ImageUrls, data.TextKeys, {}, {}};
    if (auto* content = data.Content.Find("content"))
        for (auto& item : *content)
            params.ContentItems.push_back({item.Id, item.Params});
    if (auto* featuring = data.Featuring.Find("featuring"))
        params.FeaturingItems = *featuring;
    return params;
}

// The icons of the game's own currencies have their names.
static std::string PriceOf(const Meta::Configs::StoreProductConfig& product)
{
    auto& price = product.Price;
    if (price.CurrencyType == CurrencyType::Hard || price.CurrencyType == CurrencyType::Soft)
        return Format("<sprite name={0}> {1}", price.CurrencyType, price.Amount);
    return product.GetLocalizedPrice();
}

Offer::Offer(const OfferData& data)
    : Discount(data.Discount),
      Sku(data.Sku),
      OfferNameKey(data.Title),
      OfferId(data.Uuid),
      Config(Meta::CurrentConfig().Offers->GetOfferConfigByMetaUid(data.Preset)),
      Content(data.Content),
      OfferTemplateParams(ToTemplateParams(data.UiParams))
{
    SetExpireAt(Lib::Basis::RFC3339DateTime::Parse(data.ExpireAt));
    if (auto* product = Meta::CurrentConfig().StoreConfig->GetByMetaUid(Sku))
        Price = PriceOf(*product);
}

void Offer::SetExpireAt(DateTimeOffset expireAt)
{
    _expireAt = expireAt;
    Status = DateTimeOffset::UtcNow() >= expireAt ? OfferStatus::Expired : OfferStatus::New;
}

StoreProduct FromOffer(const Offer& offer)
{
    return {offer.Sku, offer.Sku, StoreProductCategory::Offer, offer.OfferId};
}

OffersList OffersList::DataToOffer(std::span<const OfferData> records)
{
    OffersList list;
    for (auto& record : records)
    {
        try
        {
            list.AddOfferElement(std::make_shared<Offer>(record));
        }
        catch (const ArgumentError& error)
        {
            Logging::DebugLogger::LogError("OffersList",
                                           Format("Skipped offer {0}: {1}", record.Uuid, error.Message()));
        }
    }
    return list;
}

std::shared_ptr<Offer> OffersList::Find(Guid offerId) const
{
    auto found = std::ranges::find(_offers, offerId, &Offer::OfferId);
    return found == _offers.end() ? nullptr : *found;
}

void OffersList::AddOfferElement(std::shared_ptr<Offer> offer)
{
    if (!Find(offer->OfferId))
        _offers.push_back(std::move(offer));
}

void OffersList::UpdateOfferStatus(Guid offerId, OfferStatus status)
{
    if (auto offer = Find(offerId))
        offer->Status = status;
}

}
