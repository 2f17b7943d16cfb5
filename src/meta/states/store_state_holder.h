#pragma once

#include "meta/store/i_store_handler.h"
#include "meta/store/offer.h"

namespace App::Client::Meta::States
{

struct OffersState
{
    Mechanic::Store::Model::OffersList Offers;
};

struct PlayerStoreState
{
    // during this stay in the menus; a product that was never bought has no entry
    Lib::Engine::Map<const Mechanic::Meta::Configs::StoreProductConfig*, std::int32_t> PurchasesCount;
};

}

namespace App::Client::Meta::Scopes
{

// Makes states of what the store tells. Both records change in place.
class StoreStateHolder final : public Mechanic::Store::IStoreHandler
{
public:
    const Mechanic::Meta::StateProperty<States::OffersState>& OffersState() const { return _offers; }
    const Mechanic::Meta::StateProperty<States::PlayerStoreState>& StoreState() const { return _store; }

    // its time has run out
    void UpdateOfferStatus(Lib::Engine::Guid offerId)
    {
        _offers->Offers.UpdateOfferStatus(offerId);
        _offers.Fire();
    }

    void HandleOffersState(const Mechanic::Store::Model::OffersList& offers) override
    {
        _offers->Offers = offers;
        _offers.Fire();
    }

    void HandleProductPurchased(const Mechanic::Meta::Configs::StoreProductConfig& product) override
    {
        ++_store->PurchasesCount.GetOrAdd(&product);
        _store.Fire();
    }

private:
    Mechanic::Meta::OwnedState<States::OffersState> _offers;
    Mechanic::Meta::OwnedState<States::PlayerStoreState> _store;
};

}
