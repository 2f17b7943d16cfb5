#pragma once

#include "app/meta/meta_routes.h"
#include "config/meta/ad_configs.h"
#include "core/bus/reactive_property.h"
#include "engine/loop/own_fibers.h"
#include "meta/states/store_state.h"
#include "screens/names.h"
#include "screens/store/store_popup_buy.h"

#include <optional>

namespace App::Client::Meta::Views::MetaStore
{

using Mechanic::Store::Impl::Client::StorePopupBuyButtonClickedMessage;
using Mechanic::Store::Impl::Client::StoreProductViewModel;
using Routes::StoreFocusState;

// A tile was tapped.
struct StoreTileMessage
{
    const Mechanic::Meta::Configs::StoreProductConfig* ProductConfig = nullptr;
};

struct StoreCategoryViewModel
{
    std::vector<StoreProductViewModel> Products; // in the shop's order
};

struct StoreAdsCategoryViewModel
{
    std::vector<Mechanic::Meta::Configs::StoreAdPlacementData> Placements;
};

// What the shop shows: its categories, the offers, and the product that the player is asked about.
//
// - Each visit builds the categories anew, one a frame, and then focuses that of the route. Each new list of offers
//   focuses the wished one again: what could not be focused before may be there now.
// - A category that is empty or not yet built hands the focus to the next one. Offers are never chosen in its place.
class MetaStoreModel final : public Lib::Engine::Receiver
{
public:
    template <class T>
    using Property = Lib::Basis::ReactiveProperty<T>;
    using OfferList = std::vector<std::shared_ptr<Mechanic::Store::Model::Offer>>;
    using Category = std::optional<StoreCategoryViewModel>; // none while it isn't built

    Property<StoreFocusState> FocusState{StoreFocusState::None}; // notifies of an equal one too
    Property<std::optional<StoreProductViewModel>> ProductForPurchase;
    Property<std::optional<StoreAdsCategoryViewModel>> AdsCategory;
    Property<Category> HardCurrencyCategory, SoftCurrencyCategory, ChestsCategory;
    Property<OfferList> Offers; // that are new and have a price

    void Init(StoreFocusState focusState);
    void Resume(); // in place of Init: the categories stay as they are
    void SetFocus(StoreFocusState focus);

    void OnEnabled();
    void OnDisabled();

    // A product for real money can be bought once the store has answered.
    bool IsPurchasable(const Mechanic::Meta::Configs::StoreProductConfig& product) const;

private:
    StoreFocusState GetAllowedFocusState(StoreFocusState focus) const;
    Lib::Engine::Fiber Refresh();
    Lib::Engine::Fiber FocusAgain();
    void HandleOffersState(const States::OffersState& state);
    void OnStoreTile(const StoreTileMessage& message);

    StoreFocusState _latestFocus = StoreFocusState::None; // that was wished for, or whose tile was tapped since
    bool _initialized = false;
    Unsubscriber _unsubscribeOnDisable;
    Lib::Engine::OwnFibers _fibers;
};

}
