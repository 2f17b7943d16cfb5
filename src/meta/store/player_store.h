#pragma once

#include "core/bus/reset_purchase_data_message.h"
#include "engine/loop/delayed_call.h"
#include "meta/a_meta_service.h"
#include "meta/store/i_store_handler.h"
#include "meta/store/offer.h"
#include "meta/store/store_messages.h"

namespace Mechanic::Store::Impl::Client
{

struct StoreProductFactory
{
    // None for a product without a type, which is logged.
    static std::optional<Model::StoreProduct> GetByProductConfig(const Meta::Configs::StoreProductConfig& config);
};

// Buys products, offers and loot boxes, and opens crates. Its handlers hear of it in their order, then the bus.
// They outlive it.
class PlayerStore final : public Meta::AMetaService
{
public:
    PlayerStore(Meta::Requests& requests, std::vector<IStoreHandler*> handlers);

    // from the first list of offers on
    bool IsInitialized() const { return _isInitialized; }

    void Invalidate() override;
    void Dispose() override;
    void BuyLootBoxForLootPoints(const std::string& crateMetaUid);

private:
    void OnResponse(const Meta::Response& response) override;
    void OnOrderFailed(const Meta::Response& answer) override;

    void BuyStoreProduct(const StorePurchaseProductMessage& message);
    void BuyOffer(const PurchaseOfferBannerMessage& message);
    void BuyIfNew(const Model::Offer& offer);
    void OpenCrate(const OpenCrateMessage& message);
    void AwaitNextOffers(const OfferExpiredMessage&);
    void ForgetSeenOffers(const App::Client::Meta::Views::MetaStore::ResetPurchaseDataMessage&);
    void OnOfferPurchased(const Meta::Response& response);
    void OnProductPurchased(const std::string& metaUid);
    void OnLootBox(const LootBoxPurchasedMessage& message);
    void ReplaceOffers(std::span<const Model::OfferData> records);

    std::vector<IStoreHandler*> _handlers;
    Model::OffersList _availableOffers;
    Lib::Engine::DelayedCall _nextOffers;
    bool _isInitialized = false;
};

}
