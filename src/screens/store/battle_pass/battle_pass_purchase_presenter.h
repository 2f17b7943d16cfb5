#pragma once

#include "app/meta/meta_routes.h"
#include "config/ab/ab.h"
#include "config/meta/store_config.h"
#include "screens/store/battle_pass/battle_pass_models.h"
#include "screens/store/shop/product_buy_button.h"
#include "ui/lists/dynamic_list_view.h"

namespace App::Client::Meta::Views::BattlePass
{

// Sells the elite pass. What it shows between its buttons is the season's own.
class BattlePassPurchasePresenter final : public SceneBehaviour,
                                          public UI::Routing::IUIRouteView<Routes::MetaBattlePassPurchaseRoute>,
                                          public UI::Routing::IUIRouteViewValidator<Routes::MetaBattlePassPurchaseRoute>
{
public:
    static constexpr const char* NAV_REASON_HAS_PREMIUM = "PurchaseScreen_AlreadyHasPremium";
    static constexpr const char* NAV_REASON_PURCHASED = "PurchaseScreen_AfterPurchase";

    void Init(const std::shared_ptr<Routes::MetaBattlePassPurchaseRoute>& route) override;

    // Who has the pass is sent to its rewards or tasks instead.
    bool IsViewValidForRoute(const Routes::MetaBattlePassPurchaseRoute&) override;

    static void Describe(TypeBuilder<BattlePassPurchasePresenter>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { _unsubscribeOnDisable.UnsubscribeAll(); }

    static void GoToBattlePass(const char* reason);
    void OnStateUpdated(const BattlePassState& state);
    void OnPurchased();

    Ref<Transform> _seasonInfoParent;

    Ref<SceneNode> _seasonInfoViewSceneNode;
    const SeasonConfig* _season = nullptr;
    Unsubscriber _unsubscribeOnDisable;
};

struct CrateInfoViewModel
{
    int NumCrates = 0;
    Ref<Lib::Engine::Sprite> Sprite;
};

class CrateInfoView final : public SceneBehaviour, public UI::IInitializable<CrateInfoViewModel>
{
public:
    void Init(const CrateInfoViewModel& model) override;

    static void Describe(TypeBuilder<CrateInfoView>& type);

private:
    Ref<TextLabel> _countText;
    Ref<Image> _image;
};

// What the elite side of the whole track gives.
struct PremiumRewards
{
    std::vector<CrateInfoViewModel> Crates;
    std::vector<const Mechanic::Meta::Configs::AWearableItemConfig*> Items; // set by set
    std::int64_t SoftCurrency = 0;
    std::int64_t HardCurrency = 0;

    static PremiumRewards Of(const SeasonConfig& season);
};

class BattlePassPremiumRewardInfoView final : public SceneBehaviour, public UI::IInitializable<const SeasonConfig*>
{
public:
    void Init(const SeasonConfig* const& season) override;

    static void Describe(TypeBuilder<BattlePassPremiumRewardInfoView>& type);

private:
    Ref<TextLabel> _title;
    Ref<Image> _picture;
    Ref<UI::View::DynamicListView> _crates;
    Ref<UI::View::DynamicListView> _items;
    Ref<TextLabel> _softCurrencyCountText;
    Ref<TextLabel> _hardCurrencyCountText;
};

class BattlePassPurchaseButtonView final : public SceneBehaviour
{
public:
    const Mechanic::Meta::Configs::StoreProductConfig* ProductConfig() const { return _productConfig.Config(); }

    // what is wrong with the authored product, if anything
    std::optional<std::string> ValidateProduct() const;

    // The price without the discount, in whole dollars; 0 when there is none to show.
    static int OldPrice(int cents, int discountPercent);

    static void Describe(TypeBuilder<BattlePassPurchaseButtonView>& type);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }

    // At the end of the track the server would refuse the levels, and the pass with them.
    bool HasRoomForLevels() const;
    void UpdatePrice();
    void UpdateLevelRewardText();
    void OnButtonClick();

    Ref<MetaStore::ProductBuyButton> _buyButton;
    Ref<TextLabel> _priceText;
    Ref<TextLabel> _oldPriceText;
    Ref<SceneNode> _discount;
    Ref<TextLabel> _discountText; // on it
    Ref<TextLabel> _levelsRewardText;
    Mechanic::AB<Mechanic::Meta::Configs::StoreProductConfig> _productConfig;
    std::string _levelsRewardTextKey;

    Unsubscriber _unsubscriber;
};

}
