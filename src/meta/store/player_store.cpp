#include "meta/store/player_store.h"

#include "config/game_config/game_config.h"
#include "config/meta/offers_config.h"
#include "config/meta/store_config.h"
#include "core/logging/debug_logger.h"
#include "engine_support/localization/localization_manager.h"
#include "meta/analytics_events.h"
#include "meta/store/purchase_data_store.h"
#include "meta/turn_of_day.h"
#include "net/meta/protocol/store_api.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/client_statistics_initializer.h"

namespace Mechanic::Store::Impl::Client
{

using namespace Meta;
using namespace Model;
using Lib::Engine::DateTime;
using Lib::Engine::Deref;
using Lib::Engine::Guid;
using Lib::Engine::TimeSpan;
using Lib::Engine::Logging::DebugLogger;

static void LogUnknownProduct(const std::string& metaUid)
{
    DebugLogger::LogError("Cant find product config for product id: " + metaUid);
}

// each offer once on a device
static void ReportPreviews(const OffersList& offers)
{
    const Storage::KeystashPurchaseDataStore seen;
    for (auto& offer : offers.GetOffers())
    {
        if (seen.IsOfferDataStored(*offer))
            continue;

        seen.SaveOfferData(*offer);
        if (auto* statistics = App::Statistics::Client::ClientStatisticsInitializer::FindFacade())
            statistics->PreviewShowed(offer->OfferId.ToString(), Deref(offer->Config).MetaUid);
    }
}

// for the services that count what players pay
static void ReportPayment(const Configs::StoreProductConfig* product)
{
    using App::Client::Meta::Analytics::Events::PurchaseConfirmed;
    if (!product || product->Price.CurrencyType != CurrencyType::Real)
        return;

    PurchaseConfirmed purchase;
    auto& bought = purchase.Product;
    bought.Id = product->MetaUid();
    bought.LocalizedTitle =
        Lib::Localization::LocalizationManager::Instance().LocalizeTextWithParams(product->Title(), true, {});
    bought.LocalizedPrice = product->Price.Amount / 100.0;
    bought.IsoCurrencyCode = Configs::StoreProductConfig::RealCurrency;
    if (product->Amount > 0)
        bought.Payouts.push_back({double(product->Amount)});
    Publish(purchase);
}

std::optional<StoreProduct> StoreProductFactory::GetByProductConfig(const Configs::StoreProductConfig& config)
{
    if (config.ProductType != StoreProductType::None)
        return StoreProduct::FromProductConfig(config);

    DebugLogger::LogError(
        Lib::Engine::Format("Unsupported store product[{0}] type: {1}", config.MetaUid(), config.ProductType));
    return std::nullopt;
}

PlayerStore::PlayerStore(Meta::Requests& requests, std::vector<IStoreHandler*> handlers)
    : AMetaService(requests),
      _handlers(std::move(handlers))
{
    Hear(&PlayerStore::BuyStoreProduct);
    Hear(&PlayerStore::BuyOffer);
    Hear(&PlayerStore::OpenCrate);
    Hear(&PlayerStore::AwaitNextOffers);
    Hear(&PlayerStore::ForgetSeenOffers);
}

void PlayerStore::Dispose()
{
    AMetaService::Dispose();
    _nextOffers.Cancel();
}

// A new day or week has begun, and with it the next offer.
void PlayerStore::AwaitNextOffers(const OfferExpiredMessage&)
{
    _nextOffers.After(AfterTurnOfDay(), {this, &PlayerStore::Invalidate});
}

void PlayerStore::ForgetSeenOffers(const App::Client::Meta::Views::MetaStore::ResetPurchaseDataMessage&)
{
    for (auto& offer : _availableOffers.GetOffers())
        Storage::KeystashPurchaseDataStore().Forget(*offer);
}

void PlayerStore::Invalidate() { Ask<Calls::OfferListRequest>(); }

void PlayerStore::BuyStoreProduct(const StorePurchaseProductMessage& message)
{
    auto* config = CurrentConfig().StoreConfig->GetByMetaUid(message.ProductId);
    auto product = config ? StoreProductFactory::GetByProductConfig(*config) : std::nullopt;
    if (!product)
        return LogUnknownProduct(message.ProductId);
    Order<Calls::ProductPurchaseRequest>(*product);
}

// One of the current list. The server is asked first whether it still stands.
void PlayerStore::BuyOffer(const PurchaseOfferBannerMessage& message)
{
    if (_availableOffers.Find(message.OfferId))
        Order<Calls::OfferInfoRequest>(message.OfferId);
}

void PlayerStore::BuyLootBoxForLootPoints(const std::string& crateMetaUid)
{
    Order<Calls::PurchaseLootBoxRequest>(crateMetaUid);
}

void PlayerStore::OpenCrate(const OpenCrateMessage& message) { Order<Calls::OpenCrateRequest>(message.CrateName); }

void PlayerStore::OnOrderFailed(const Response& answer)
{
    // it is gone from the screens until the server says what it still offers: maybe only money was lacking
    if (auto* purchase = RequestOf<Calls::OfferPurchaseRequest>(answer))
        _availableOffers.UpdateOfferStatus(purchase->Product.ProductGuid, OfferStatus::Error);

    // whoever waits for its loot shall not wait for ever
    if (auto* box = RequestOf<Calls::PurchaseLootBoxRequest>(answer))
        Publish(LootBoxPurchasedMessage{{}, box->CrateMetaUid, answer.WasSilent()});
    else if (auto* crate = RequestOf<Calls::OpenCrateRequest>(answer))
        Publish(LootBoxPurchasedMessage{{}, crate->CrateMetaUid, answer.WasSilent()});
    else
        Invalidate();
}

void PlayerStore::OnResponse(const Response& response)
{
    using namespace Responses;

    if (auto* list = As<OfferListResponse>(response))
        ReplaceOffers(list->GetResult());
    else if (auto* info = As<OfferInfoResponse>(response))
        BuyIfNew(Offer(info->GetResult()));
    else if (As<OfferPurchaseResponse>(response))
        OnOfferPurchased(response);
    else if (auto* box = As<PurchaseLootboxResponse>(response))
        OnLootBox({box->GetResult(), Deref(box->TypedRequest()).CrateMetaUid});
    else if (auto* crate = As<OpenCrateResponse>(response))
        OnLootBox({crate->GetResult(), Deref(crate->TypedRequest()).CrateMetaUid});
    else if (auto* purchase = As<ProductPurchaseResponse>(response))
        OnProductPurchased(Deref(purchase->TypedRequest()).Sku);
}

// One whose time is over goes from the screens.
void PlayerStore::BuyIfNew(const Offer& offer)
{
    if (offer.Status == OfferStatus::New)
        Order<Calls::OfferPurchaseRequest>(FromOffer(offer));
    else
        Invalidate();
}

void PlayerStore::OnOfferPurchased(const Response& response)
{
    auto& result = As<Responses::OfferPurchaseResponse>(response)->GetResult();
    const auto offerId = Deref(RequestOf<Calls::OfferPurchaseRequest>(response)).Product.ProductGuid;

    if (auto offer = _availableOffers.Find(offerId))
        ReportPayment(CurrentConfig().StoreConfig->GetByMetaUid(offer->Sku));

    // some can be bought again
    if (std::ranges::count(result.Offers, offerId, &OfferData::Uuid) == 0)
        _availableOffers.UpdateOfferStatus(offerId, OfferStatus::Done);

    ReplaceOffers(result.Offers);
    Publish(OfferPurchasedMessage{{result.Loot, ""}});
}

void PlayerStore::OnProductPurchased(const std::string& metaUid)
{
    auto* config = CurrentConfig().StoreConfig->GetByMetaUid(metaUid);
    if (!config)
        return LogUnknownProduct(metaUid);

    TellAll(_handlers, &IStoreHandler::HandleProductPurchased, *config);
    ReportPayment(config);
}

void PlayerStore::OnLootBox(const LootBoxPurchasedMessage& message)
{
    TellAll(_handlers, &IStoreHandler::HandleLootBoxPurchased);
    Publish(message);
}

void PlayerStore::ReplaceOffers(std::span<const OfferData> records)
{
    const bool isFirst = !std::exchange(_isInitialized, true);
    _availableOffers = OffersList::DataToOffer(records);
    ReportPreviews(_availableOffers);
    if (std::ranges::count(_availableOffers.GetOffers(), OfferStatus::Expired, &Offer::Status) > 0)
        _nextOffers.After(PauseOfClockAhead, {this, &PlayerStore::Invalidate});
    else // also for who has bought today's
        _nextOffers.At(DateTime::UtcNow().Date() + TimeSpan::FromDays(1) + TimeSpan::FromSeconds(AfterTurnOfDay()),
                       {this, &PlayerStore::Invalidate});
    TellAll(_handlers, &IStoreHandler::HandleOffersState, _availableOffers);
    if (isFirst)
        Publish(StorePricesUpdateMessage());
}

}
