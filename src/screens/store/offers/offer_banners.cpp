/*
 * Brings offer banners up, follows them through a purchase and takes them down again. TryShow
 * waits for a fit moment, queues the offers not yet recorded in the settings and shows them one
 * after another, while ShowOfferBannerMessage reaches the same ShowOffer directly. A banner comes
 * from the pool, gets its offer in Init and loses it in Hide; the end of its fade sends the node
 * back. Freeze and unfreeze messages for the currency display are paired across the banner and the
 * presenter, so their order matters.
 */
#include "screens/store/offers/offer_banners.h"

#include "app/client/client_app.h"
#include "app/meta/meta_receive_reward_route.h"
#include "app/meta/meta_routes.h"
#include "config/meta/offers_config.h"
#include "config/meta/screen_names.h"
#include "config/meta/store_config.h"
#include "core/logging/debug_logger.h"
#include "engine/base/settings_store.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/loop/streams/combine.h"
#include "engine/scene/scene_search.h"
#include "engine/ui/controls/button.h"
#include "engine_support/pooling/object_pool.h"
#include "meta/states/store_state.h"
#include "meta/store/store_messages.h"
#include "screens/main/header/header_messages.h"
#include "screens/main/view_utils.h"
#include "screens/meta_access.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "ui/animated/animated_showing.h"
#include "ui/navigation/go_back_event_trigger.h"

namespace App::Client::Meta::Views::Offers
{

using namespace Lib::Engine;
using namespace Mechanic::Store::Impl::Client;
using namespace UI::Navigation;
using Pooling::ObjectPool;

// -- what has been shown

static std::string KeyOf(const Offer& offer) { return "banner_" + offer.OfferId.ToString(); }

void KeystashOfferBannerStore::SaveBannerShowData(const Offer& offer)
{
    auto& store = SettingsStore::Instance();
    // The expiry is only the value stored; IsOfferBannerExists asks just whether the key is there,
    // so an entry counts even after its offer has ended.
    store.Set(KeyOf(offer), offer.ExpireAt().Utc().ToString());
    store.Flush(); // a crash doesn't bring it back
}

bool KeystashOfferBannerStore::IsOfferBannerExists(const Offer& offer)
{
    return SettingsStore::Instance().Has(KeyOf(offer));
}

// -- a banner

void OfferPopupBannerView::OnCreated()
{
    // These handlers are added here and not in Init, which runs for each showing and would add
    // them again to a pooled banner. What belongs to one showing goes into _unsubscriber, which
    // OnDisabled empties.
    _closeButton->OnClick().Add({this, &OfferPopupBannerView::Hide});
    _purchaseButton->Button().OnClick().Add({this, &OfferPopupBannerView::OnBuyButtonClick});
    _showing->OnTransitionCompleted.Add({this, &OfferPopupBannerView::OnTransitionCompleted});
}

void OfferPopupBannerView::OnEnabled()
{
    _goBackDisposable = GoBackEventTrigger::Instance().Register(UILayerEnum::Modal, *this);
}

void OfferPopupBannerView::OnDisabled()
{
    // Counts on OnEnabled having registered first, as the pointer isn't checked. The exchange
    // leaves the member empty until the next enabling.
    std::exchange(_goBackDisposable, nullptr)->Dispose();
    _unsubscriber.UnsubscribeAll();
}

void OfferPopupBannerView::Init(const std::shared_ptr<Offer>& offer, const std::string& reason)
{
    _offer = offer;
    SetupOfferComponents(Node(), *offer);
    if (_chestDetails && _chestStoreConfig)
        _chestDetails->Init(*_chestStoreConfig);
    _timerComponent->OnTimerComplete = {this, &OfferPopupBannerView::Hide};
    _timerComponent->Setup(*offer);

    // its purchase may be under way since an earlier showing
    HearOrderEnd([product = FromOffer(*offer)](auto& orders) { return orders.HasPurchaseOf(product); },
                 [this] { Hide(); }, _unsubscriber);
    _purchaseButton->Init(FromOffer(*offer));
    _showing->AnimateEntrance();
    ClientApp::Instance().ClientStatistics().PopupShow(offer->OfferNameKey, reason);
}

void OfferPopupBannerView::Hide()
{
    // Taking the offer out first makes Hide work once per Init. The close button, the timer, the
    // back event, the end of an order and a purchase can all call it, and a second call must not
    // count another hide or lift a freeze set since the first.
    const auto offer = std::exchange(_offer, nullptr);
    if (!offer)
        return;

    ClientApp::Instance().ClientStatistics().PopupHide(offer->OfferNameKey);
    PublishMessage<MetaStore::UnfreezeCurrencyUpdateMessage>();
    _showing->AnimateIsShown(false);
}

// Its fade ends in this frame, so that the next banner comes alone.
void OfferPopupBannerView::HideAtOnce()
{
    Hide();
    // Runs even when Hide returned early, so a banner that was already fading is cut short too.
    _showing->SetIsShown(false);
}

void OfferPopupBannerView::OnTransitionCompleted(bool isShown)
{
    // The end of the entrance arrives here as well and needs nothing. The node goes back only
    // after the fade, or the banner would vanish in the middle of it.
    if (isShown)
        return;
    PublishMessage<OfferBannerHide>();
    ObjectPool::ReturnOrDestroy(Node());
}

void OfferPopupBannerView::GoBack(GoBackEventData& eventData)
{
    eventData.StopPropogation();
    Hide();
}

void OfferPopupBannerView::OnBuyButtonClick()
{
    // A click during the fade finds no offer and buys nothing.
    if (!_offer)
        return;
    // Sent ahead of the purchase request, so the display is already frozen when the purchase
    // changes the balance. Hide sends the matching unfreeze.
    PublishMessage<MetaStore::FreezeCurrencyUpdateMessage>();
    PublishMessage<PurchaseOfferBannerMessage>({_offer->OfferId, _offer->Sku});
}

void OfferPopupBannerView::Describe(TypeBuilder<OfferPopupBannerView>& type)
{
    // The four required parts are used without a check. The chest parts may stay unset, as Init
    // tests both.
    type.Define<SceneBehaviour>({
        FIELD(_showing, .Required = true),
        FIELD(_timerComponent, .Required = true),
        FIELD(_purchaseButton, .Required = true),
        FIELD(_closeButton, .Required = true),
        FIELD(_chestDetails),
        FIELD(_chestStoreConfig),
    });
}

// -- all banners

static void ShowReward(const OfferPurchasedMessage& message)
{
    const auto route = std::make_shared<Routes::MetaReceiveRewardRoute>();
    route->Rewards = Just(MetaLootBox::LootBox{message.Drops, {}, false});
    route->SkipChestAndCardSequence = true;
    MetaFacade::Current().ShowRewards(route);
}

void OfferBannerPresenter::OnEnabled()
{
    HearMessage<ShowOfferBannerMessage>([this](auto& message) { ShowOffer(message.Offer, message.Reason); },
                                        _unsubscriber);
    HearMessage<OfferPurchasedMessage>(
        [this](auto& message) {
            // Must come before the freeze below, because Hide sends an unfreeze that would undo
            // it. If the banner has already hidden itself, this call does nothing and the freeze
            // still stands.
            if (_banner)
                _banner->Hide();

            // the money comes while this screen fades, and is to be counted when he is back
            PublishMessage<MetaStore::FreezeCurrencyUpdateMessage>();
            ShowReward(message);
        },
        _unsubscriber);
}

Ref<OfferPopupBannerView> OfferBannerPresenter::ShowOffer(const std::shared_ptr<Offer>& offer,
                                                          const std::string& reason)
{
    auto& config = Deref(offer->Config);
    if (!config.PopupBannerView)
    {
        Logging::DebugLogger::LogError("OfferBannerPresenter",
                                       "PopupBannerView is null for offer " + config.Name() + " !", &config);
        return nullptr;
    }

    // _banner isn't cleared when a banner goes, so the node's activity tells whether one is still
    // up or fading. It has to be finished before the pool is asked for the next.
    if (_banner && _banner->Node().IsActiveInHierarchy())
        _banner->HideAtOnce();
    _banner = ObjectPool::Take(config.PopupBannerView, &Node()).FindComponent<OfferPopupBannerView>();
    _banner->Init(offer, reason);
    return _banner;
}

// It counts as shown from here on, whatever comes of it.
void OfferBannerPresenter::QueueNewOffers()
{
    const auto state = StateOf<States::OffersState>().Value();
    for (auto& offer : state->Offers.GetOffers())
        if (Deref(offer->Config).ShowOnReceive && !KeystashOfferBannerStore::IsOfferBannerExists(*offer))
        {
            // Queue and record go together: a later run finds the key and doesn't add the offer
            // twice, while one that hasn't had its turn stays in _popupOffers.
            _popupOffers.push_back(offer);
            KeystashOfferBannerStore::SaveBannerShowData(*offer);
        }
}

// An offer without a price is dropped.
std::shared_ptr<Offer> OfferBannerPresenter::NextOffer()
{
    while (!_popupOffers.empty())
    {
        // Offers leave in the order they were queued. Each is removed before its price is looked
        // at, so one without a price can't block those behind it.
        const auto next = _popupOffers.front();
        _popupOffers.pop_front();
        if (!next->Price.empty())
            return next;
    }
    return nullptr;
}

Fiber OfferBannerPresenter::TryShow()
{
    const auto self = FindFirst<OfferBannerPresenter>();
    if (!self)
        co_return;

    // The menus don't wait for the offers, which may come a little later than all else. He may have gone on by then.
    constexpr double patience = 3;
    // Both halves must hold at once. The 3 seconds limit only the wait for the store; the wait for
    // the main route and for leave to interrupt has no limit. Unscaled time keeps the count going
    // when game time is slowed or stopped.
    co_await Until([end = Clock::UnscaledNow() + patience] {
        return (MetaFacade::Current().IsPlayerStoreInitialized() || Clock::UnscaledNow() > end) &&
               ViewUtils::IsCurrentRoute<Routes::MetaMainRoute>() && ViewUtils::MayInterrupt();
    });
    // The presenter may have been destroyed during the wait, so the reference is tested again
    // before use.
    if (!self)
        co_return;

    self->QueueNewOffers();
    while (const auto offer = self->NextOffer())
    {
        const auto banner = self->ShowOffer(offer, std::string(Statistics::Client::ShowContentReasons::NEW_OFFER));
        // Without a banner there is nothing to wait for and the run ends; the offers behind this
        // one stay queued.
        if (!banner)
            co_return;
        // Waits for the node to be destroyed or inactive, not just for Hide to be called, so a
        // fading banner still holds back the next.
        co_await Until([banner] { return !banner || !banner->Node().IsActiveInHierarchy(); });

        // He has gone on from the banner to another screen: those that are left wait for the next run.
        if (!self || !ViewUtils::IsCurrentRoute<Routes::MetaMainRoute>())
        {
            co_await ViewUtils::ReturnToMetaMainEnumerator();
            co_return;
        }
    }
}

// No field is set from the scene file: the queue, the latest banner and the subscriptions all
// arise at run time.
void OfferBannerPresenter::Describe(TypeBuilder<OfferBannerPresenter>& type) { type.Define<SceneBehaviour>({}); }

}
