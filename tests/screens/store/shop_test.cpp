#include "app/meta/meta_receive_reward_route.h"
#include "config/game_config/game_config.h"
#include "config/meta/store_config.h"
#include "engine/loop/streams/subject.h"
#include "engine/ui/controls/scroll_view.h"
#include "meta/states/battle_pass_state.h"
#include "meta/states/currency_state.h"
#include "screens/store/shop/meta_store_model.h"
#include "screens/store/shop/product_buy_button.h"
#include "tests/screens/account_test.h"
#include "tests/screens/main/main_screen_test.h"

namespace App::Client::Meta::Views::MetaStore
{

using namespace Lib::Engine;

using FocusTest = MainScreenTest;

TEST_F(FocusTest, FallsToTheNextCategoryThatHasSomething)
{
    using enum StoreFocusState;
    const struct
    {
        StoreFocusState Wish;
        const char* Filled; // Offers, a Pass to buy, Crates, Hard currency, Soft currency, Ads
        StoreFocusState Focus;
    } cases[] = {
        {None, "OPCHSA", Chest}, {None, "OPHSA", Hard}, {Offer, "O", Offer},  {Offer, "P", Offer},
        {Offer, "CHSA", Chest},  {Offer, "SA", Soft},   {Hard, "CHSA", Hard}, {Soft, "OPCHSA", Soft},
        {Soft, "CHA", Ads},      {Hard, "CSA", Soft},   {Ads, "CHSA", Ads},   {Ads, "OPCHS", None},
        {Chest, "OP", None},
    };
    for (auto& [wish, filled, focus] : cases)
    {
        const std::string_view all = filled;
        auto products = [&](char letter) {
            return StoreCategoryViewModel{std::vector<StoreProductViewModel>(all.contains(letter))};
        };
        Set<States::BattlePassState>([&](auto& state) { state->HasPremium = !all.contains('P'); });
        MetaStoreModel model;
        model.Offers.SetValue(MetaStoreModel::OfferList(all.contains('O')));
        model.ChestsCategory.SetValue(products('C'));
        model.HardCurrencyCategory.SetValue(products('H'));
        model.SoftCurrencyCategory.SetValue(products('S'));
        model.AdsCategory.SetValue(
            StoreAdsCategoryViewModel{decltype(StoreAdsCategoryViewModel::Placements)(all.contains('A'))});
        model.SetFocus(wish);
        EXPECT_EQ(model.FocusState.Value(), focus) << filled;
    }
}

TEST_F(FocusTest, WhoComesBackFromHisRewardsFindsTheShelvesAsHeLeftThem)
{
    const auto shop = std::make_shared<Routes::MetaStoreRoute>();
    shop->FocusState = StoreFocusState::Hard;
    MetaFacade::Current().Router.GoTo(shop);
    RunFor(1);
    auto place = [] { return Part<ScrollView>("Shop/Shelves").NormalizedPosition(RectAxis::Horizontal); };
    const float left = place();
    EXPECT_GT(left, 0);

    const auto rewards = std::make_shared<Routes::MetaReceiveRewardRoute>();
    rewards->SkipChestAndCardSequence = true;
    rewards->Rewards = ReplaySubject<MetaLootBox::LootBox>();
    MetaFacade::Current().Router.GoTo(rewards);
    RunFor(1);
    PressBackKey();
    for (int frame = 0; frame < 20; ++frame, RunFrame(0.02))
        EXPECT_EQ(place(), left) << frame;

    // also if they still ran to the crates
    Tap("Shop/Chapters/Crates");
    MetaFacade::Current().Router.GoTo(rewards);
    RunFor(1);
    PressBackKey();
    RunFor(1);
    const float crates = place();
    Tap("Shop/Chapters/Crates");
    RunFor(1);
    EXPECT_EQ(place(), crates);
}

class PurchaseTest : public AccountTest
{
protected:
    static constexpr const char* shopper = "00000039-0000-4000-8000-000000000001";

    PurchaseTest() : AccountTest("shopper") { LogIn(shopper); }

    static Button& PartOf(const char* popup, const char* name)
    {
        return *FindNodes(*Lib::Engine::FindNode(popup), name).at(0)->FindComponent<Button>();
    }

    void BuyElsewhere(const Mechanic::Meta::Configs::StoreProductConfig& product) const
    {
        using Mechanic::Store::Model::StoreProduct;
        const App::LocalMeta::Calls::ProductPurchaseRequest purchase(StoreProduct::FromProductConfig(product));
        EXPECT_EQ(Server.Send(purchase, Server.LogIn(Guid::Parse(shopper)).Token).Status, 200);
    }

    static int Crystals() { return StateOf<States::CurrencyState>().Value()->PlayerCurrencies.HardCurrency; }
};

TEST_F(PurchaseTest, OneTapBuysOnceAndARefusalGivesNothing)
{
    const struct
    {
        const char *Product, *Popup;
        bool IsSpentElsewhere;
        int Crystals;
    } cases[] = {
        {"soft_500", "BuyMoney", false, 80},
        {"gold_crate", "BuyCrate", true, 10}, // refused
        {"hard_80", "BuyMoney", false, 90},
        {"gold_crate", "BuyCrate", false, 20}, // it opens by itself
    };
    for (auto& c : cases)
    {
        MetaFacade::Current().Router.GoTo(std::make_shared<Routes::MetaStoreRoute>());
        RunFor(1);
        auto& product = *CurrentConfig().StoreConfig->GetByMetaUid(c.Product);
        PublishMessage<StoreTileMessage>({&product});
        PlayUntil([&] { return FindNode(c.Popup) && PartOf(c.Popup, "Buy").TakesInput(); });
        auto& buy = PartOf(c.Popup, "Buy");
        if (c.IsSpentElsewhere)
            BuyElsewhere(product);
        buy.Click();
        EXPECT_FALSE(buy.TakesInput());
        RunUntil([&] { return OrdersUnderWay().UnderWay.empty() && Crystals() == c.Crystals; });
        if (c.IsSpentElsewhere)
            PlayUntil([] { return Shows("Purchase failed"); });
        RunFor(0.5);
        EXPECT_EQ(Shows("Purchase failed"), c.IsSpentElsewhere);
        if (c.IsSpentElsewhere)
            UI::Navigation::GoBackEventTrigger::Instance().TriggerGoBack();
    }
    RunUntil([] { return Route() == "MetaReceiveRewardRoute"; });
}

}
