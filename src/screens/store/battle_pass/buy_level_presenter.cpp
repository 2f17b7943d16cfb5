#include "screens/store/battle_pass/buy_level_presenter.h"

#include "app/client/client_app.h"
#include "app/meta/battle_pass_purchase_handler.h"
#include "app/meta/meta_routes.h"
#include "config/game_config/game_config.h"
#include "config/meta/currency_icon_config.h"
#include "config/meta/store_config.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/localized_component_extension.h"
#include "meta/store/store_messages.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"
#include "telemetry/client/client_statistics_emitter_facade.h"

namespace App::Client::Meta::Views::BattlePass
{

using namespace Lib::Engine;
using Lib::Localization::SetLocalizedText;
using Mechanic::Store::Model::StoreProductType;

// -- a tile

void LevelProductView::OnCreated() { _buyButton->OnClick().Add({this, &LevelProductView::OnBuyButton}); }

void LevelProductView::Init(const StoreProductConfig& product)
{
    _config = &product;
    auto& price = product.Price;
    WriteNumber(_amountText, product.Amount);
    SetLocalizedText(*_productTitleText, Wrapped("battle_pass.buy_levels.product_name"),
                     {{{"[COUNT]", std::to_string(product.Amount)}}});
    _productIcon->SetSprite(product.Icon);
    SetLocalizedText(*_priceText, Wrapped("battle_pass.buy_levels.price_text"),
                     {{{"[PRICE]", std::to_string(price.Amount)}}});
    _priceCurrencyIcon->SetSprite(CurrentConfig().CurrencyIconConfig->GetSmallIcon(price.CurrencyType));
}

static bool IsBuyingLevels(const States::OrdersState& orders)
{
    return orders.HasPurchaseOf(StoreProductType::BattlePassLevel);
}

void LevelProductView::UpdateButtonState(const BattlePassModel::XpData& xp)
{
    const bool isSold = static_cast<int>(Deref(_config).Amount) <= xp.LevelLeftTillMax();
    _buyButton->SetInteractable(isSold && !IsBuyingLevels(OrdersUnderWay()));
    SetOpacity(*_priceText, isSold ? 1 : 0.5f);

    const bool isBought =
        OrdersUnderWay().HasPurchaseOf(Mechanic::Store::Model::StoreProduct::FromProductConfig(*_config));
    ShowPart(_priceText, !isBought);
    ShowPart(_priceCurrencyIcon, !isBought);
    ShowPart(_spinner, isBought);
}

bool LevelProductView::IsEnoughMoneyForPurchase() const
{
    auto& price = _config->Price;
    return StateOf<States::CurrencyState>().Value()->GetCurrency(price.CurrencyType) >=
           static_cast<std::int64_t>(price.Amount);
}

void LevelProductView::OnBuyButton()
{
    if (!_config || IsBuyingLevels(OrdersUnderWay()))
        return;
    ClientApp::Instance().ClientStatistics().ButtonClick(Format("ZezaviPassBuyLevel_{0}", _config->Amount),
                                                         Node().Name());
    if (IsEnoughMoneyForPurchase())
        PublishMessage<Mechanic::Store::Impl::Client::StorePurchaseProductMessage>({_config->MetaUid()});
    else
        OnNotEnoughMoney.Raise();
}

// -- the window

void BuyLevelPresenter::OnCreated()
{
    _closeButton->OnClick().Add({this, &BuyLevelPresenter::Close});
    for (auto& view : _productViews)
        view->OnNotEnoughMoney.Add({this, &BuyLevelPresenter::GoToShop});
}

void BuyLevelPresenter::OnEnabled()
{
    _model.OnEnabled();
    InitProducts();
    HearMessage<BattlePassLevelPurchasedMessage>([this](auto&) { Close(); }, _unsubscriber);

    // also after a refusal, whose reason needs its place
    HearOrderEnd(&IsBuyingLevels, [this] { Close(); }, _unsubscriber);
}

void BuyLevelPresenter::OnDisabled()
{
    _subscriptions.Clear();
    _unsubscriber.UnsubscribeAll();
    _model.OnDisabled();
    _popup = nullptr;
}

void BuyLevelPresenter::InitProducts()
{
    const auto products = CurrentConfig().StoreConfig->GetProductsByType(StoreProductType::BattlePassLevel);
    for (std::size_t index = 0; index < _productViews.size(); ++index)
    {
        auto& view = _productViews[index];
        ShowPart(view, index < products.size());
        if (index >= products.size())
            continue;
        view->Init(*products[index]);
        if (_allowToBuyMoreThanMaxLevel)
            continue;
        _subscriptions.Add(_model.Xp.Subscribe([view](auto& xp) { view->UpdateButtonState(xp); }));
        FollowState<States::OrdersState>([=, this](auto&) { view->UpdateButtonState(_model.Xp.Value()); },
                                         _unsubscriber);
    }
}

void BuyLevelPresenter::Close()
{
    if (const auto popup = std::exchange(_popup, nullptr))
        popup->Hide();
}

void BuyLevelPresenter::GoToShop()
{
    Close();
    const auto route = std::make_shared<Routes::MetaStoreRoute>();
    route->FocusState = Routes::StoreFocusState::Hard;
    MetaFacade::Current().Router.GoTo(route);
}

void LevelProductView::Describe(TypeBuilder<LevelProductView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_amountText, .Required = true), FIELD(_productIcon, .Required = true),
                                 FIELD(_priceText, .Required = true), FIELD(_priceCurrencyIcon, .Required = true),
                                 FIELD(_productTitleText, .Required = true), FIELD(_buyButton, .Required = true),
                                 FIELD(_spinner)});
}

void BuyLevelPresenter::Describe(TypeBuilder<BuyLevelPresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_closeButton, .Required = true), FIELD(_productViews, .Required = true),
                                 FIELD(_allowToBuyMoreThanMaxLevel)});
}

}
