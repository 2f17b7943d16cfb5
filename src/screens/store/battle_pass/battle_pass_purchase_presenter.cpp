#include "screens/store/battle_pass/battle_pass_purchase_presenter.h"

#include "app/client/client_app.h"
#include "app/meta/battle_pass_purchase_handler.h"
#include "config/items/wearable_item_config.h"
#include "config/loot/loot_config.h"
#include "config/meta/crate_config.h"
#include "config/meta/screen_names.h"
#include "config/meta/store_config.h"
#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/localized_component_extension.h"
#include "engine_support/scene/ab_parsing.h"
#include "meta/store/store_messages.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"
#include "telemetry/client/client_statistics_emitter_facade.h"

namespace App::Client::Meta::Views::BattlePass
{

using namespace Lib::Engine;
using namespace Routes;
using namespace Mechanic::Store::Impl::Client;
using Logging::DebugLogger;
using Mechanic::Store::Model::CurrencyType;
using Mechanic::Store::Model::StoreProductType;
using Statistics::Client::ScreenNames;

// -- the screen

void BattlePassPurchasePresenter::Init(const std::shared_ptr<MetaBattlePassPurchaseRoute>& route)
{
    ClientApp::Instance().ClientStatistics().ScreenOpen(ScreenNames::Meta::BATTLE_PASS_PURCHASE, route->Reason());
}

bool BattlePassPurchasePresenter::IsViewValidForRoute(const MetaBattlePassPurchaseRoute&)
{
    if (!StateOf<BattlePassState>().Value()->HasPremium)
        return true;
    GoToBattlePass(NAV_REASON_HAS_PREMIUM);
    return false;
}

void BattlePassPurchasePresenter::GoToBattlePass(const char* reason)
{
    auto& router = MetaFacade::Current().Router;
    auto* before = dynamic_cast<MetaBattlePassRoute*>(router.LastRoute().get());
    std::shared_ptr<MetaBattlePassRoute::AChild> tab;
    if (before && std::dynamic_pointer_cast<MetaBattlePassRoute::Tasks>(before->ChildRoute()))
        tab = std::make_shared<MetaBattlePassRoute::Tasks>();
    else
        tab = std::make_shared<MetaBattlePassRoute::Rewards>();
    tab->SetReason(reason);
    router.GoTo(std::make_shared<MetaBattlePassRoute>(tab));
}

void BattlePassPurchasePresenter::OnEnabled()
{
    FollowState<BattlePassState>([this](auto& state) { OnStateUpdated(*state); }, _unsubscribeOnDisable);
    HearMessage<BattlePassPurchasedMessage>([this](auto&) { OnPurchased(); }, _unsubscribeOnDisable);
}

void BattlePassPurchasePresenter::OnStateUpdated(const BattlePassState& state)
{
    if (state.NoSeason())
        return DebugLogger::LogError("BattlePassPurchasePresenter", "Screen opened when there is no season to buy!");
    if (std::exchange(_season, state.Season) == state.Season && _seasonInfoViewSceneNode)
        return;

    if (_seasonInfoViewSceneNode)
        Pooling::ObjectPool::ReturnOrDestroy(*_seasonInfoViewSceneNode);
    auto& view = Pooling::ObjectPool::Take(state.Season->PurchaseScreenBlueprint, &_seasonInfoParent->Node());
    _seasonInfoViewSceneNode = &view;
    if (auto info = view.FindComponent<UI::IInitializable<const SeasonConfig*>>())
        info->Init(state.Season);
}

void BattlePassPurchasePresenter::OnPurchased()
{
    auto& router = MetaFacade::Current().Router;
    if (dynamic_cast<MetaMatchRewardRoute*>(router.LastRoute().get()))
        router.GoToPrevious(NAV_REASON_PURCHASED);
    else
        GoToBattlePass(NAV_REASON_PURCHASED);
}

// -- what the pass gives

void CrateInfoView::Init(const CrateInfoViewModel& model)
{
    WriteValue(_countText, Format("x{0}", model.NumCrates));
    _image->SetSprite(model.Sprite);
}

PremiumRewards PremiumRewards::Of(const SeasonConfig& season)
{
    using namespace Mechanic::Meta::Configs;
    PremiumRewards all;
    std::vector<const CrateConfig*> crates; // beside all.Crates
    for (auto& stage : season.Stages)
    {
        auto* item = stage.PremiumReward.Item.get();
        if (auto* money = dynamic_cast<const CurrencyReward*>(item))
            (money->Type == CurrencyType::Soft ? all.SoftCurrency : all.HardCurrency) += money->Amount;
        else if (auto* loot = dynamic_cast<const LootReward*>(item))
            all.Items.push_back(dynamic_cast<const AWearableItemConfig*>(loot->Loot->ItemConfig));
        else if (auto* crate = dynamic_cast<const CrateReward*>(item))
        {
            const auto known = std::ranges::find(crates, crate->Crate.Config()) - crates.begin();
            if (known == std::ssize(crates))
            {
                crates.push_back(crate->Crate.Config());
                all.Crates.push_back({0, crate->Crate->LeagueChestIcon});
            }
            ++all.Crates[static_cast<std::size_t>(known)].NumCrates;
        }
    }
    std::erase(all.Items, nullptr);
    std::ranges::stable_sort(all.Items, {}, [](auto* item) { return std::pair(item->Family, item->SlotMenuOrder()); });
    return all;
}

void BattlePassPremiumRewardInfoView::Init(const SeasonConfig* const& season)
{
    Lib::Localization::SetLocalizedText(*_title, Wrapped(season->TitleKey));
    _picture->SetSprite(season->StoreBannerSprite);

    const auto rewards = PremiumRewards::Of(*season);
    _crates->Init(rewards.Crates);
    _items->Init(rewards.Items);
    WriteNumber(_softCurrencyCountText, rewards.SoftCurrency);
    WriteNumber(_hardCurrencyCountText, rewards.HardCurrency);
}

// -- a buy button

void BattlePassPurchaseButtonView::OnCreated()
{
    _buyButton->Button().OnClick().Add({this, &BattlePassPurchaseButtonView::OnButtonClick});
}

void BattlePassPurchaseButtonView::OnEnabled()
{
    if (!ProductConfig())
        return;
    HearMessage<StorePricesUpdateMessage>([this](auto&) { UpdatePrice(); }, _unsubscriber);
    _buyButton->Init(Mechanic::Store::Model::StoreProduct::FromProductConfig(*ProductConfig()), HasRoomForLevels());
    UpdatePrice();
    UpdateLevelRewardText();
}

bool BattlePassPurchaseButtonView::HasRoomForLevels() const
{
    auto& pass = *StateOf<BattlePassState>().Value();
    return ProductConfig()->ProductType != StoreProductType::BattlePassPlus || pass.NoSeason() ||
           static_cast<int>(ProductConfig()->Amount) <=
               BattlePassSeasonConfigExtensions::GetXpData(*pass.Season, pass.Points).LevelLeftTillMax();
}

int BattlePassPurchaseButtonView::OldPrice(int cents, int discountPercent)
{
    const int paidPercent = 100 - discountPercent;
    return discountPercent == 0 || paidPercent <= 0 ? 0 : (cents + paidPercent - 1) / paidPercent;
}

void BattlePassPurchaseButtonView::UpdatePrice()
{
    auto& price = ProductConfig()->Price;
    WriteValue(_priceText, ProductConfig()->GetLocalizedPrice());

    const int oldPrice = MetaFacade::Current().IsPlayerStoreInitialized()
                             ? OldPrice(static_cast<int>(price.Amount), price.DiscountPercent)
                             : 0;
    ShowPart(_oldPriceText, oldPrice > 0);
    WriteValue(_oldPriceText, Format("{0} {1}", ProductConfig()->RealCurrency, oldPrice));
    ShowPart(_discount, price.DiscountPercent != 0);
    WriteValue(_discountText, Format("{0}%", price.DiscountPercent));
}

void BattlePassPurchaseButtonView::UpdateLevelRewardText()
{
    if (_levelsRewardText)
        Lib::Localization::SetLocalizedText(*_levelsRewardText, Wrapped(_levelsRewardTextKey),
                                            {{{"[COUNT]", std::to_string(ProductConfig()->Amount)}}});
}

void BattlePassPurchaseButtonView::OnButtonClick()
{
    if (!ProductConfig())
        return DebugLogger::LogError("BattlePassPurchaseButtonView", "Product was not initialized!");
    // nor are both passes bought by two fast taps
    auto& orders = OrdersUnderWay();
    if (!orders.HasPurchaseOf(StoreProductType::BattlePass) && !orders.HasPurchaseOf(StoreProductType::BattlePassPlus))
        PublishMessage<StorePurchaseProductMessage>({ProductConfig()->MetaUid()});
}

std::optional<std::string> BattlePassPurchaseButtonView::ValidateProduct() const
{
    using enum StoreProductType;
    auto* product = _productConfig.DefaultConfig();
    if (!product)
        return {};
    if (product->ProductType != BattlePass && product->ProductType != BattlePassPlus)
        return Format("Product type must be either {0} or {1}.", BattlePass, BattlePassPlus);
    if (ABParsing::HasABFlag(*product))
        return "ProductConfig should not have an AB Flag!";
    return {};
}

void BattlePassPurchasePresenter::Describe(TypeBuilder<BattlePassPurchasePresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_seasonInfoParent, .Required = true)});
}

void CrateInfoView::Describe(TypeBuilder<CrateInfoView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_countText, .Required = true), FIELD(_image, .Required = true)});
}

void BattlePassPremiumRewardInfoView::Describe(TypeBuilder<BattlePassPremiumRewardInfoView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_title, .Required = true),
        FIELD(_picture, .Required = true),
        FIELD(_crates, .Required = true),
        FIELD(_items, .Required = true),
        FIELD(_softCurrencyCountText),
        FIELD(_hardCurrencyCountText),
    });
}

void BattlePassPurchaseButtonView::Describe(TypeBuilder<BattlePassPurchaseButtonView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_buyButton, .Required = true),
        FIELD(_priceText, .Required = true),
        FIELD(_oldPriceText),
        FIELD(_discount),
        FIELD(_discountText),
        FIELD(_levelsRewardText),
        FIELD(_productConfig),
        FIELD(_levelsRewardTextKey),
    });
}

}
