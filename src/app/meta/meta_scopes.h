/*
 * Turns what the inventory, currency, store and profile services report into state records that
 * others can observe. A handler writes its part into the record and then fires, so a listener gets
 * that part together with the rest as it stood. The write has to come before the fire, or
 * listeners would be told of the old content. The scopes get their state and its firing from
 * SceneScope, while the store's holder owns two states and fires each by itself.
 */
#pragma once

#include "app/scenes/scene_scope.h"
#include "meta/currency/player_currency_service.h"
#include "meta/inventory/i_inventory_handler.h"
#include "meta/states/currency_state.h"
#include "meta/states/inventory_state.h"
#include "meta/states/player_profile_state.h"
#include "meta/states/store_state.h"
#include "meta/store/i_store_handler.h"

// They make states of what the services tell: each changes its one record in place and publishes it again.
namespace App::Client::Meta::Scopes
{

// Inventory and boxes arrive by separate calls and neither waits for the other, so a listener may
// see one of them still at its initial value.
class InventoryScope final : public Lib::Scene::SceneScope<States::InventoryState>,
                             public Mechanic::Inventory::IInventoryHandler
{
public:
    void HandleState(const std::shared_ptr<Mechanic::Inventory::Model::MetaInventory>& inventory) override
    {
        State().Inventory = inventory;
        FireState();
    }

    void HandleBoxes(const Mechanic::Inventory::Model::Boxes& boxes) override
    {
        State().Boxes = boxes;
        FireState();
    }
};

class CurrencyScope final : public Lib::Scene::SceneScope<States::CurrencyState>,
                            public Mechanic::Currency::ICurrencyHandler
{
public:
    void HandleState(const Mechanic::Meta::Models::PlayerCurrencies& currencies) override
    {
        State().PlayerCurrencies = currencies;
        _isBalanceKnown = true;
        FireState();
    }

    void HandleLootpointCapState(const Mechanic::Meta::Models::LootpointCap& cap) override
    {
        // A cap that comes before the first balance is kept silently and goes out with that
        // balance, in one fire that carries both.
        State().LootpointCap = cap;
        if (_isBalanceKnown) // or he would seem to have nothing
            FireState();
    }

    void HandleSoftCurrencyFee(std::int32_t fee) override
    {
        // Taken off the local balance at once: 500 with a fee of 30 becomes 470, until the next
        // HandleState overwrites the whole balance.
        State().PlayerCurrencies.SoftCurrency -= fee;
        FireState();
    }

private:
    // Set by the first balance and not cleared afterwards, so from then on a new cap is published
    // at once.
    bool _isBalanceKnown = false;
};

// Offers and purchases are two states, so counting a purchase does not wake those who listen to
// offers only.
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
        // The key is the address of the config entry, not its content: purchases add up only if
        // the same product comes as the same object.
        ++_store->PurchasesCount.GetOrAdd(&product);
        _store.Fire();
    }

private:
    Mechanic::Meta::OwnedState<States::OffersState> _offers;
    Mechanic::Meta::OwnedState<States::PlayerStoreState> _store;
};

// Unlike the other scopes it implements no handler interface, so its owner has to pass the profile
// on by calling HandleState.
class PlayerProfileScope final : public Lib::Scene::SceneScope<States::PlayerProfileState>
{
public:
    void HandleState(const Mechanic::Profile::Model::CharacterProfile& profile)
    {
        State().Profile = profile;
        FireState();
    }
};

}
