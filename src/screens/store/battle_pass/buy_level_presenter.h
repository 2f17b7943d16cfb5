#pragma once

#include "meta/states/currency_state.h"
#include "screens/store/battle_pass/battle_pass_models.h"
#include "ui/modals/a_animated_modal_setting.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{
class StoreProductConfig;
}

namespace App::Client::Meta::Views::BattlePass
{

// Some levels for a price.
class LevelProductView final : public SceneBehaviour
{
public:
    using StoreProductConfig = Mechanic::Meta::Configs::StoreProductConfig;

    Lib::Engine::EventList<> OnNotEnoughMoney;

    void Init(const StoreProductConfig& product);

    // More levels than are left can't be bought.
    void UpdateButtonState(const BattlePassModel::XpData& xp);

    static void Describe(TypeBuilder<LevelProductView>& type);

private:
    void OnCreated() override;
    void OnBuyButton();
    bool IsEnoughMoneyForPurchase() const;

    Ref<TextLabel> _amountText;
    Ref<Image> _productIcon;
    Ref<TextLabel> _priceText;
    Ref<Image> _priceCurrencyIcon;
    Ref<TextLabel> _productTitleText;
    Ref<Button> _buyButton;
    Ref<SceneNode> _spinner;

    const StoreProductConfig* _config = nullptr;
};

// The window that sells levels. It closes with a purchase; who lacks the money is led to the shop.
class BuyLevelPresenter final : public SceneBehaviour
{
public:
    class BuyLevelPopup final : public UI::ModalWindows::AAnimatedModalSetting<BuyLevelPresenter>
    {
        std::string BlueprintName() const override { return "BuyLevelPopup"; }
        void InitView(BuyLevelPresenter& view) override { view._popup = Shared(); }
    };

    std::size_t TileCount() const { return _productViews.size(); }

    static void Describe(TypeBuilder<BuyLevelPresenter>& type);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

    void InitProducts();
    void Close();
    void GoToShop();

    Ref<Button> _closeButton;
    std::vector<Ref<LevelProductView>> _productViews;
    bool _allowToBuyMoreThanMaxLevel = false;

    BattlePassModel _model;
    std::shared_ptr<BuyLevelPopup> _popup;
    Unsubscriber _unsubscriber;
    Lib::Engine::CompositeDisposable _subscriptions;
};

}
