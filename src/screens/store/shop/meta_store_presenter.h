#pragma once

#include "engine/tween/tween.h"
#include "screens/store/shop/store_views.h"
#include "screens/store/store_popup_buy_chest_with_hints.h"

namespace Lib::Engine
{
class ScrollView;
}

namespace App::Client::Meta::Views::MetaStore
{

// The shop: shelves that scroll sideways over a bar of tabs. It draws its model, and asks before each purchase.
//
// The shelves stand in the order in which they are built, the offers before all others.
class MetaStorePresenter final : public SceneBehaviour, public UI::Routing::IUIRouteView<Routes::MetaStoreRoute>
{
public:
    void Init(const std::shared_ptr<Routes::MetaStoreRoute>& route) override;

    static void Describe(TypeBuilder<MetaStorePresenter>& type);

private:
    using StorePopupBuy = Mechanic::Store::Impl::Client::StorePopupBuy;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

    Fiber FollowModel();
    void OnPriceUpdate();

    void OnCategoryUpdated(Ref<StoreCategoryView>& shelf, const MetaStoreModel::Category& category,
                           void (StoreCategoryView::*init)(const StoreCategoryViewModel&));
    void OnAdsCategoryUpdated(const std::optional<StoreAdsCategoryViewModel>& category);
    void OnOffersUpdated(const MetaStoreModel::OfferList& offers);

    Fiber OnFocusState(StoreFocusState focus);
    void MoveScrollTo(const Ref<SceneBehaviour>& target, const TextLabel& text, const RectTransform& footerElement);
    void OnPurchasePopup(const std::optional<StoreProductViewModel>& product);

    float _showAnimationTime = 0.2f;
    Ref<Lib::Engine::ScrollView> _scroll;
    Ref<StoreCategoryView> _categoryBlueprint;
    Ref<StoreCategoryView> _offersCategoryBlueprint;
    Ref<StoreAdsCategoryView> _adsCategoryBlueprint;
    Ref<Button> _offersButton;
    Ref<Button> _chestButton;
    Ref<Button> _currencyButton;
    Ref<Button> _adsButton;
    Ref<TextLabel> _offersText;
    Ref<TextLabel> _chestText;
    Ref<TextLabel> _currencyText;
    Ref<TextLabel> _adsText;
    Lib::Engine::Color _footerColor; // of the chosen tab's text
    Ref<RectTransform> _footerBar;
    Ref<StorePopupBuy> _popupCurrency;
    Ref<StorePopupBuy> _popupChestWithHints;

    MetaStoreModel _model;
    Ref<StoreCategoryView> _categoryOffers; // those that are shown
    Ref<StoreCategoryView> _categoryChest;
    Ref<StoreCategoryView> _categoryHardCurrency;
    Ref<StoreCategoryView> _categorySoftCurrency;
    Ref<StoreAdsCategoryView> _adsCategoryView;
    Lib::Engine::Tween _scrolling;
    Lib::Engine::Tween _footerMove;
    Unsubscriber _unsubscribeOnDestroy;
};

}
