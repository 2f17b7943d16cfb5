#pragma once

#include "screens/store/offers/offer_view.h"
#include "screens/store/shop/product_buy_button.h"
#include "screens/store/store_popup_buy_chest_with_hints.h"
#include "ui/navigation/i_go_back_event_target.h"

#include <deque>

namespace App::Client::Meta::Views::Offers
{

// A banner has gone.
struct OfferBannerHide
{};

// Which offers have popped up by themselves on this device.
struct KeystashOfferBannerStore
{
    static void SaveBannerShowData(const Offer& offer);
    static bool IsOfferBannerExists(const Offer& offer);
};

// The window of one offer. It closes itself when the offer ends, and when a purchase of it is over, however that went.
class OfferPopupBannerView final : public SceneBehaviour, public UI::Navigation::IGoBackEventTarget
{
public:
    void Init(const std::shared_ptr<Offer>& offer, const std::string& reason);

    // Gives itself back to its pool when it has faded.
    void Hide();
    void HideAtOnce();

    void GoBack(UI::Navigation::GoBackEventData& eventData) override;

    static void Describe(TypeBuilder<OfferPopupBannerView>& type);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

    void OnBuyButtonClick();
    void OnTransitionCompleted(bool isShown);

    Ref<AnimatedShowing> _showing;
    Ref<OfferTimerComponent> _timerComponent;
    Ref<MetaStore::ProductBuyButton> _purchaseButton;
    Ref<Button> _closeButton;

    // of an offer that sells a chest; both or none
    Ref<Mechanic::Store::Impl::Client::CrateHintsView> _chestDetails;
    Ref<Mechanic::Meta::Configs::StoreProductConfig> _chestStoreConfig;

    std::shared_ptr<Offer> _offer; // none while it is hidden or hiding
    std::shared_ptr<Lib::Engine::Disposable> _goBackDisposable;
    Unsubscriber _unsubscriber;
};

// Shows the banners, one at a time: those of new offers by themselves and once, others when a tile asks for it. After
// the purchase of an offer it opens the reward screen. It stands on a node that no route switches off.
class OfferBannerPresenter final : public SceneBehaviour
{
public:
    // a task of the main screen's message queue
    static Fiber TryShow();

    // none for an offer without a banner
    Ref<OfferPopupBannerView> ShowOffer(const std::shared_ptr<Offer>& offer, const std::string& reason);

    static void Describe(TypeBuilder<OfferBannerPresenter>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }

    void QueueNewOffers();
    std::shared_ptr<Offer> NextOffer();

    std::deque<std::shared_ptr<Offer>> _popupOffers;
    Ref<OfferPopupBannerView> _banner; // the latest; it may have gone
    Unsubscriber _unsubscriber;
};

}
