#include "meta/store/player_store.h"

#include "config/game_config/game_config.h"
#include "config/meta/offers_config.h"
#include "config/meta/store_config.h"
#include "core/logging/debug_logger.h"
#include "engine/loop/guard.h"
#include "engine_support/localization/localization_manager.h"
#include "meta/analytics_events.h"
#include "meta/currency/player_currency_service.h"
#include "meta/inventory/inventory_messages.h"
#include "meta/store/purchase_data_store.h"
#include "net/meta/protocol/store_api.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/client_statistics_initializer.h"

namespace Mechanic::Store
{

using namespace Meta;
using namespace Model;
using Lib::Engine::Deref;
using Lib::Engine::Guid;
using Lib::Engine::Logging::DebugLogger;

std::optional<StoreProduct> StoreProductFactory::GetByProductConfig(const Configs::StoreProductConfig& config)
{
    if (config.ProductType != StoreProductType::None)
        return StoreProduct::FromProductConfig(config);

    DebugLogger::LogError(
        Lib::Engine::Format("Unsupported store product[{0}] type: {1}", config.MetaUid(), config.ProductType));
    return std::nullopt;
}

}

namespace Mechanic::Store::Impl::Client
{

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

PlayerStore::PlayerStore(Api::IHttpClient& metaClient, IMetaHost& host, std::vector<IStoreHandler*> handlers)
    : AMetaService(metaClient),
      _host(host),
      _handlers(std::move(handlers))
{
    Hear(&PlayerStore::ForgetSeenOffers);
}

void PlayerStore::ForgetSeenOffers(const App::Client::Meta::Views::MetaStore::ResetPurchaseDataMessage&)
{
    if (_availableOffers)
        for (auto& offer : _availableOffers->GetOffers())
            Storage::KeystashPurchaseDataStore().Forget(*offer);
}

void PlayerStore::GetAvailableOffers() { Call<Calls::OfferListRequest>(); }

void PlayerStore::BuyOffer(Guid offerId)
{
    if (auto offer = _availableOffers ? _availableOffers->Find(offerId) : nullptr)
        BuyOffer(*offer);
}

void PlayerStore::BuyOffer(const Offer& offer)
{
    _purchasingProduct.SetValue(FromOffer(offer));
    if (!Call<Calls::OfferInfoRequest>(offer.OfferId))
        _purchasingProduct.SetValue({});
}

void PlayerStore::BuyStoreProduct(const std::string& metaUid)
{
    auto* config = CurrentConfig().StoreConfig->GetByMetaUid(metaUid);
    auto product = config ? StoreProductFactory::GetByProductConfig(*config) : std::nullopt;
    if (!product)
        return LogUnknownProduct(metaUid);

    _purchasingProduct.SetValue(product);
    if (!Call<Calls::ProductPurchaseRequest>(*product))
        _purchasingProduct.SetValue({});
}

void PlayerStore::BuyLootBoxForLootPoints(const std::string& crateMetaUid)
{
    Call<Calls::PurchaseLootBoxRequest>(crateMetaUid);
}

void PlayerStore::OpenCrate(const std::string& crateName) { Call<Calls::OpenCrateRequest>(crateName); }

// It was refused: another device may have opened it, or an earlier answer was lost. Whoever waits for its loot shall
// not wait for ever.
static void TellOfEmptyBox(const std::string& crateMetaUid)
{
    Publish(Currency::RequestCurrencyMessage());
    Publish(Inventory::Impl::Client::Messages::RequestInventoryMessage());
    Publish(LootBoxPurchasedMessage{{}, crateMetaUid});
}

void PlayerStore::OnResponse(const Response& response)
{
    using namespace Responses;

    EndPurchaseOf(response);

    if (auto* list = As<OfferListResponse>(response))
        ReplaceOffers(list->GetResult());
    else if (auto* question = RequestOf<Calls::OfferInfoRequest>(response))
        OnOfferInfo(response, question->OfferId);
    else if (As<OfferPurchaseResponse>(response))
        OnOfferPurchased(response);
    else if (auto* refusal = As<OfferPurchaseFailedResponse>(response))
    {
        // it is gone from the screens until the server says what it still offers: maybe only money was lacking
        SetOfferStatus(Deref(refusal->TypedRequest()).Product.ProductGuid, OfferStatus::Error);
        ShowFailure();
        GetAvailableOffers();
    }
    else if (auto* box = As<PurchaseLootboxResponse>(response))
        OnLootBox({box->GetResult(), Deref(box->TypedRequest()).CrateMetaUid});
    else if (auto* crate = As<OpenCrateResponse>(response))
        OnLootBox({crate->GetResult(), Deref(crate->TypedRequest()).CrateMetaUid});
    else if (auto* purchase = As<ProductPurchaseResponse>(response))
        OnProductPurchased(Deref(purchase->TypedRequest()).Sku);
    else if (As<ProductPurchaseFailedResponse>(response))
        ShowFailure();
    else if (auto* refusedBox = RequestOf<Calls::PurchaseLootBoxRequest>(response))
        TellOfEmptyBox(refusedBox->CrateMetaUid);
    else if (auto* refusedCrate = RequestOf<Calls::OpenCrateRequest>(response))
        TellOfEmptyBox(refusedCrate->CrateMetaUid);
}

// Whatever the answer is. That of an earlier purchase leaves a later one under way.
void PlayerStore::EndPurchaseOf(const Response& response)
{
    if (auto* offer = RequestOf<Calls::OfferPurchaseRequest>(response))
        EndPurchaseOfOffer(offer->Product.ProductGuid);
    else if (auto* product = RequestOf<Calls::ProductPurchaseRequest>(response);
             product && _purchasingProduct.Value() == product->Product)
        _purchasingProduct.SetValue({});
}

void PlayerStore::EndPurchaseOfOffer(Guid offerId)
{
    if (auto purchase = _purchasingProduct.Value(); purchase && purchase->ProductGuid == offerId)
        _purchasingProduct.SetValue({});
}

void PlayerStore::OnOfferInfo(const Response& response, Guid offerId)
{
    bool goesOn = false;
    if (auto* answer = As<Responses::OfferInfoResponse>(response))
        Lib::Engine::Guard(nullptr, [&] {
            const Offer offer(answer->GetResult());
            if (offer.Status == OfferStatus::New)
                goesOn = Call<Calls::OfferPurchaseRequest>(FromOffer(offer));
            else
                GetAvailableOffers();
        });

    if (!goesOn)
        EndPurchaseOfOffer(offerId);
}

void PlayerStore::OnOfferPurchased(const Response& response)
{
    auto& result = As<Responses::OfferPurchaseResponse>(response)->GetResult();
    const auto offerId = Deref(RequestOf<Calls::OfferPurchaseRequest>(response)).Product.ProductGuid;

    if (auto offer = _availableOffers ? _availableOffers->Find(offerId) : nullptr)
        ReportPayment(CurrentConfig().StoreConfig->GetByMetaUid(offer->Sku));

    // some can be bought again
    if (std::ranges::count(result.Offers, offerId, &OfferData::Uuid) == 0)
        SetOfferStatus(offerId, OfferStatus::Done);

    ReplaceOffers(result.Offers);
    Publish(OfferPurchasedMessage{{result.Loot, ""}});
}

void PlayerStore::OnProductPurchased(const std::string& metaUid)
{
    auto* config = CurrentConfig().StoreConfig->GetByMetaUid(metaUid);
    if (!config)
        return LogUnknownProduct(metaUid);

    for (auto* handler : _handlers)
        handler->HandleProductPurchased(*config);
    ReportPayment(config);
}

void PlayerStore::OnLootBox(const LootBoxPurchasedMessage& message)
{
    for (auto* handler : _handlers)
        handler->HandleLootBoxPurchased();
    Publish(message);
}

void PlayerStore::ReplaceOffers(std::span<const OfferData> records)
{
    const bool isFirst = !IsInitialized();
    _availableOffers = OffersList::DataToOffer(records);
    ReportPreviews(*_availableOffers);

    for (auto* handler : _handlers)
        handler->HandleOffersState(*_availableOffers);
    if (isFirst)
        Publish(StorePricesUpdateMessage());
}

void PlayerStore::SetOfferStatus(Guid offerId, OfferStatus status)
{
    if (_availableOffers)
        _availableOffers->UpdateOfferStatus(offerId, status);
}

// Another device may have spent the money, so the amounts are asked for again. No purchase here has a transaction.
void PlayerStore::ShowFailure()
{
    Publish(Currency::RequestCurrencyMessage());
    _host.ShowMessage("{{message.popup.purchase_failed.title}}",
                      "{{message.popup.purchase_failed.text}}\nTransaction Id: ");
}

}
