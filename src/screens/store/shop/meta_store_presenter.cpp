#include "screens/store/shop/meta_store_presenter.h"

#include "app/client/client_app.h"
#include "app/meta/meta_receive_reward_route.h"
#include "config/meta/screen_names.h"
#include "config/meta/store_config.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/scroll_view.h"
#include "engine/ui/text_label.h"
#include "engine/ui/theme.h"
#include "engine_support/pooling/object_pool.h"
#include "meta/states/battle_pass_state.h"
#include "meta/store/store_messages.h"
#include "screens/main/messages/meta_user_message_queue.h"
#include "screens/meta_access.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "ui/effects/rect_transform_extension.h"
#include "ui/loop_scroll/scroll_rect_extensions.h"

namespace App::Client::Meta::Views::MetaStore
{

using namespace Lib::Basis;
using namespace Lib::Engine;
using Mechanic::Store::Model::StoreProductType;
using Pooling::ObjectPool;
using Self = MetaStorePresenter;
using Statistics::Client::ScreenNames;

void MetaStorePresenter::Init(const std::shared_ptr<Routes::MetaStoreRoute>& route)
{
    // back from what he has bought he finds the shelves as he left them
    if (dynamic_cast<const Routes::MetaReceiveRewardRoute*>(MetaFacade::Current().Router.LastRoute().get()))
        _model.Resume();
    else
        _model.Init(route->FocusState);
    ClientApp::Instance().ClientStatistics().ScreenOpen(ScreenNames::Meta::STORE);
}

// The model may publish before the first frame of the screen is over, so it is followed from here on.
void MetaStorePresenter::OnCreated()
{
    auto& until = _unsubscribeOnDestroy;
    SubscribeWith(_model.FocusState, [this](auto focus) { StartFiber(*this, OnFocusState(focus)); }, until);
    const bool hasAds = ClientApp::Instance().FeatureSwitcher().RewardedAdsEnabled();
    _adsButton->Node().SetActive(hasAds);
    if (hasAds)
        SubscribeWith(_model.AdsCategory, {this, &Self::OnAdsCategoryUpdated}, until);

    auto build = [&](auto& category, auto& shelf, auto init) {
        SubscribeWith(category, [=, this, &shelf](auto& built) { OnCategoryUpdated(shelf, built, init); }, until);
    };
    build(_model.HardCurrencyCategory, _categoryHardCurrency, &StoreCategoryView::InitHardCurrency);
    build(_model.SoftCurrencyCategory, _categorySoftCurrency, &StoreCategoryView::InitSoftCurrency);
    build(_model.ChestsCategory, _categoryChest, &StoreCategoryView::InitChest);
    SubscribeWith(_model.Offers, {this, &Self::OnOffersUpdated}, until);
    SubscribeWith(_model.ProductForPurchase, {this, &Self::OnPurchasePopup}, until);
    HearMessage<Mechanic::Store::Impl::Client::StorePricesUpdateMessage>([this](auto&) { OnPriceUpdate(); }, until);

    using enum StoreFocusState;
    for (auto [button, focus] :
         {std::pair(_offersButton, Offer), {_chestButton, Chest}, {_adsButton, Ads}, {_currencyButton, Hard}})
        AddListenerWith(button->OnClick(), [this, focus] { _model.SetFocus(focus); }, until);
}

void MetaStorePresenter::OnEnabled()
{
    _popupCurrency->Hide(true);
    _popupChestWithHints->Hide(true);
    StartFiber(*this, FollowModel());
}

Fiber MetaStorePresenter::FollowModel()
{
    co_await EndOfFrame();
    _model.OnEnabled();
    co_await ShowRateUsViewIfNeededAsync();
}

void MetaStorePresenter::OnDisabled()
{
    _model.OnDisabled();
    // he may come back to the shelves as they are
    _scrolling.Kill(TweenEnd::Complete);
    _footerMove.Kill(TweenEnd::Complete);
}

void MetaStorePresenter::OnDestroyed() { _unsubscribeOnDestroy.UnsubscribeAll(); }

// -- shelves

template <class T>
static void ReturnShelf(Ref<T>& shelf)
{
    if (auto shown = std::exchange(shelf, nullptr))
        ObjectPool::ReturnOrDestroy(shown->Node());
}

void MetaStorePresenter::OnCategoryUpdated(Ref<StoreCategoryView>& shelf, const MetaStoreModel::Category& category,
                                           void (StoreCategoryView::*init)(const StoreCategoryViewModel&))
{
    ReturnShelf(shelf);
    if (!category || category->Products.empty())
        return;
    shelf = &ObjectPool::Take(_categoryBlueprint, &_scroll->Content()->Node());
    std::invoke(init, *shelf, *category);
}

void MetaStorePresenter::OnAdsCategoryUpdated(const std::optional<StoreAdsCategoryViewModel>& category)
{
    ReturnShelf(_adsCategoryView);
    if (!category || category->Placements.empty())
        return;
    _adsCategoryView = &ObjectPool::Take(_adsCategoryBlueprint, &_scroll->Content()->Node());
    _adsCategoryView->Init(*category);
}

void MetaStorePresenter::OnOffersUpdated(const MetaStoreModel::OfferList& offers)
{
    ReturnShelf(_categoryOffers);
    const bool hasOffers = !offers.empty() || StateOf<States::BattlePassState>().Value()->IsPurchaseAvailable();
    _offersButton->SetInteractable(hasOffers);
    if (!hasOffers)
        return;

    _categoryOffers = &ObjectPool::Take(_offersCategoryBlueprint, &_scroll->Content()->Node());
    _categoryOffers->Node().SetAsFirstSibling();
    _categoryOffers->InitOffers(offers);
}

void MetaStorePresenter::OnPriceUpdate()
{
    for (auto& shelf : {_categoryOffers, _categoryHardCurrency})
        if (shelf)
            shelf->UpdateCategoryPrices();
}

// -- the focus

Fiber MetaStorePresenter::OnFocusState(StoreFocusState focus)
{
    co_await EndOfFrame();
    switch (focus)
    {
    case StoreFocusState::Offer:
        MoveScrollTo(_categoryOffers, *_offersText, RectOf(*_offersText));
        break;
    case StoreFocusState::Chest:
        MoveScrollTo(_categoryChest, *_chestText, RectOf(*_chestText));
        break;
    case StoreFocusState::Hard:
        MoveScrollTo(_categoryHardCurrency, *_currencyText, RectOf(*_currencyText));
        break;
    case StoreFocusState::Soft:
        MoveScrollTo(_categorySoftCurrency, *_currencyText, RectOf(*_currencyText));
        break;
    case StoreFocusState::Ads:
        MoveScrollTo(_adsCategoryView, *_adsText, RectOf(*_adsText));
        break;
    case StoreFocusState::None:
        break;
    }
}

void MetaStorePresenter::MoveScrollTo(const Ref<SceneBehaviour>& target, const TextLabel& text,
                                      const RectTransform& footerElement)
{
    if (!target)
        return;

    Layout::RebuildNow(*_scroll->Content());
    const float position =
        UI::ScrollRectExtensions::GetScrollToCenterNormalized(_scroll, RectOf(*target), RectAxis::Horizontal);
    _scrolling.Kill();
    _scroll->StopMovement();
    _scrolling = TweenTo([scroll = _scroll] { return scroll->NormalizedPosition(RectAxis::Horizontal); },
                         [scroll = _scroll](float to) { scroll->SetNormalizedPosition(RectAxis::Horizontal, to); },
                         position, _showAnimationTime);

    for (auto& label : {_offersText, _chestText, _currencyText, _adsText})
        label->SetColor(label == &text ? _footerColor : Theme::Color("text"));

    auto& bar = *_footerBar;
    const auto chosen = UI::RectTransformExtension::TransformBoundsTo(footerElement, *bar.ParentRect());
    _footerMove.Kill();
    _footerMove = TweenTo([bar = _footerBar] { return Vector2(bar->AnchoredPosition().x, bar->Size().x); },
                          [bar = _footerBar](Vector2 place) {
                              bar->SetAnchoredPosition({place.x, bar->AnchoredPosition().y});
                              bar->SetSize(RectAxis::Horizontal, place.y);
                          },
                          {chosen.Center.x, chosen.Extents.x * 2}, _showAnimationTime);
}

// -- buying

void MetaStorePresenter::OnPurchasePopup(const std::optional<StoreProductViewModel>& product)
{
    if (!product)
        return;

    auto popup = [&] {
        switch (product->Config->ProductType)
        {
        case StoreProductType::Hard:
        case StoreProductType::Soft:
            return _popupCurrency;
        case StoreProductType::Crate:
            return _popupChestWithHints;
        default:
            throw OutOfRangeError("The shop sells no such product.", "product");
        }
    };
    popup()->Show(*product, _model.IsPurchasable(*product->Config));
}

void MetaStorePresenter::Describe(TypeBuilder<MetaStorePresenter>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_showAnimationTime),
        FIELD(_scroll, .Required = true),
        FIELD(_categoryBlueprint, .Required = true),
        FIELD(_offersCategoryBlueprint, .Required = true),
        FIELD(_adsCategoryBlueprint, .Required = true),
        FIELD(_offersButton, .Required = true),
        FIELD(_chestButton, .Required = true),
        FIELD(_currencyButton, .Required = true),
        FIELD(_adsButton, .Required = true),
        FIELD(_offersText, .Required = true),
        FIELD(_chestText, .Required = true),
        FIELD(_currencyText, .Required = true),
        FIELD(_adsText, .Required = true),
        FIELD(_footerColor),
        FIELD(_footerBar, .Required = true),
        FIELD(_popupCurrency, .Required = true),
        FIELD(_popupChestWithHints, .Required = true),
    });
}

}
