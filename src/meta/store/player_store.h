#pragma once

#include "core/bus/reset_purchase_data_message.h"
#include "meta/a_meta_service.h"
#include "meta/states/store_state.h"
#include "meta/store/i_store_handler.h"
#include "meta/store/offer.h"
#include "meta/store/store_messages.h"

namespace Mechanic::Store::Impl::Client
{

// Buys products, offers and loot boxes, and opens crates. Its two state records change in place. Its handlers hear of
// what was bought in their order, then the bus. They outlive it.
class PlayerStore final : public Meta::AMetaService
{
public:
    PlayerStore(Meta::Requests& requests, std::vector<IStoreHandler*> handlers);

    const Meta::StateProperty<Meta::States::OffersState>& OffersState() const { return _offers; }
    const Meta::StateProperty<Meta::States::PlayerStoreState>& StoreState() const { return _store; }

    // from the first list of offers on
    bool IsInitialized() const { return _isInitialized; }

    void Invalidate() override;
    void BuyLootBoxForLootPoints(const std::string& crateMetaUid);

private:
    void OnResponse(const Meta::Response& response) override;
    void OnOrderFailed(const Meta::Response& answer) override;

    void BuyStoreProduct(const StorePurchaseProductMessage& message);
    void BuyOffer(const PurchaseOfferBannerMessage& message);
    void BuyIfNew(const Model::Offer& offer);
    void ForgetSeenOffers(const App::Client::Meta::Views::MetaStore::ResetPurchaseDataMessage&);
    void OnOfferPurchased(const Meta::Response& response);
    void OnProductPurchased(const std::string& metaUid);
    void ReplaceOffers(std::span<const Model::OfferData> records);

    std::vector<IStoreHandler*> _handlers;
    Meta::OwnedState<Meta::States::OffersState> _offers;
    Meta::OwnedState<Meta::States::PlayerStoreState> _store;
    bool _isInitialized = false;
};

}
