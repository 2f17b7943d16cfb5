#include "config/game_config/game_config.h"
#include "config/meta/offers_config.h"
#include "engine/assets/catalogue.h"
#include "engine/scene/copying.h"
#include "meta/states/battle_pass_state.h"
#include "meta/states/currency_state.h"
#include "meta/states/store_state.h"
#include "net/meta/protocol/store_api.h"
#include "screens/meta_access.h"
#include "screens/store/offers/lootpoint_cap.h"
#include "screens/store/offers/offer_banners.h"
#include "screens/store/offers/offers_panel_presenter.h"
#include "screens/store/shop/meta_store_model.h"
#include "tests/screens/main/main_screen_test.h"
#include "tests/support/ticked_wall_clock.h"

namespace App::Client::Meta::Views::Offers
{

using namespace Lib::Engine;
using Mechanic::Store::Model::OfferStatus;

class OffersTest : public MainScreenTest
{
protected:
    using OfferPtr = std::shared_ptr<Offer>;

    // The starter pack is a sample for all other offers here.
    OffersTest() : _sample(StateOf<States::OffersState>().Value()->Offers.GetOffers().at(0)) {}

    OfferPtr Make(const char* preset, std::string price = "USD 2.99",
                  std::string nameKey = "offers.starter.title") const
    {
        const auto offer = std::make_shared<Offer>(*_sample);
        offer->OfferId = Guid::New();
        offer->Config = CurrentConfig().Offers->GetOfferConfigByMetaUid(preset);
        offer->Price = std::move(price);
        offer->OfferNameKey = std::move(nameKey);
        return offer;
    }

    static void Tell(const std::vector<OfferPtr>& offers)
    {
        Set<States::OffersState>([&](auto& state) {
            state->Offers = {};
            for (auto& offer : offers)
                state->Offers.AddOfferElement(offer);
        });
    }

    // the titles of the banners
    static std::string Banners()
    {
        std::vector<OfferPopupBannerView*> banners;
        FindAll(banners);
        std::string titles;
        for (auto* banner : banners)
            titles += FindNodes(banner->Node(), "Title").at(0)->FindComponent<TextLabel>()->Caption() + "|";
        return titles;
    }

    static void Run(Fiber (*task)()) { StartFiber(*FindFirst<OfferBannerPresenter>(), task()); }

private:
    const OfferPtr _sample;
};

TEST_F(OffersTest, WhatIsOverOrHasNoPriceIsNotOffered)
{
    const struct
    {
        const char *Preset, *Price;
        OfferStatus Status;
        bool IsInShop, IsOnMainScreen;
    } cases[] = {
        {"starter", "USD 2.99", OfferStatus::New, true, true},
        {"default", "USD 2.99", OfferStatus::New, true, false},
        {"starter", "", OfferStatus::New, false, false},
        {"starter", "USD 2.99", OfferStatus::Expired, false, false},
        {"starter", "USD 2.99", OfferStatus::Done, false, false},
    };
    for (auto& c : cases)
    {
        const auto offer = Make(c.Preset, c.Price);
        offer->Status = c.Status;
        Tell({offer});
        MetaStore::MetaStoreModel shop;
        shop.OnEnabled();
        EXPECT_EQ(shop.Offers.Value().size(), c.IsInShop) << &c - cases;
        EXPECT_EQ(OfferData::Current().Offers.size(), c.IsOnMainScreen) << &c - cases;
    }
}

TEST_F(OffersTest, NewOffersPopUpOneByOneAndOnlyOnce)
{
    Tell({Make("starter", ""), Make("starter", "USD 1", "offers.daily.title"), Make("daily"),
          Make("starter", "USD 1", "offers.weekly.title")});
    for (auto* expected : {"Daily Pack|Weekly Armor|", ""})
    {
        Run(&OfferBannerPresenter::TryShow);
        std::string seen;
        for (RunFor(1); !Banners().empty(); RunFor(1))
        {
            seen += Banners();
            PressBackKey();
        }
        EXPECT_EQ(seen, expected);
    }

    // one that is opened during another's fade comes alone, and can be closed
    for (auto* title : {"offers.daily.title", "offers.weekly.title"})
    {
        Publish(ShowOfferBannerMessage{Make("weekly", "USD 1", title), "test"});
        RunFor(0.05);
        PressBackKey();
        RunFor(0.05);
    }
    Publish(ShowOfferBannerMessage{Make("weekly"), "test"});
    RunFor(1);
    EXPECT_EQ(Banners(), "Starter Pack|");
    PressBackKey();
    RunFor(1);
    EXPECT_EQ(Banners(), "");
}

TEST_F(OffersTest, ABannerClosesWithAPurchaseThatBeganBeforeItWasOpened)
{
    const auto offer = Make("weekly");
    const auto order = std::make_shared<Calls::OfferPurchaseRequest>(FromOffer(*offer));
    Set<States::OrdersState>([&](auto& state) { state->UnderWay = {order}; });
    Publish(ShowOfferBannerMessage{offer, "test"});
    RunFor(1);
    EXPECT_EQ(Banners(), "Starter Pack|");

    Set<States::OrdersState>([](auto& state) { state->UnderWay.clear(); });
    RunFor(1);
    EXPECT_EQ(Banners(), "");
}

TEST_F(OffersTest, TimesCountDownToTheirEnd)
{
    const TickedWallClock clock;
    auto blueprint = Catalogue::Load<SceneNode>("Screens/Offers/Pieces/Countdown");
    blueprint.WaitForCompletion();
    auto& node = Instantiate(*blueprint.Result(), &Node("Screens/MainScreen"));
    auto& countdown = *node.FindComponentBelow<OfferTimerComponent>();
    int ends = 0;
    countdown.OnTimerComplete = [&] { ++ends; };
    const struct
    {
        double Seconds;
        const char* Text;
        int Ends;
    } cases[] = {{360'000, "100 h 00 m 00 s", 0}, {3661, "01 h 01 m 01 s", 0}, {-5, "00 h 00 m 00 s", 1}};
    for (auto& c : cases)
    {
        const auto offer = Make("daily");
        offer->SetExpireAt(DateTimeOffset(DateTime::UtcNow() + TimeSpan::FromSeconds(c.Seconds)));
        countdown.Setup(*offer);
        EXPECT_EQ(countdown.Node().FindComponent<TextLabel>()->Caption(), c.Text);
        EXPECT_EQ(ends, 0);
        RunFrame(0.1);
        RunFrame(0.1);
        EXPECT_EQ(ends, c.Ends);
    }
}

TEST_F(OffersTest, OnlyAReachedCapIsReported)
{
    const struct
    {
        Mechanic::Meta::Models::LootpointCap Cap;
        const char* Time;
    } cases[] = {{{100, 99, 5400}, ""}, {{100, 100, 5400}, ": 01:30"}, {{100, 120, 90'000}, ": 25:00"}, {{}, ""}};
    for (auto& c : cases)
    {
        Set<States::CurrencyState>([&](auto& state) { state->LootpointCap = c.Cap; });
        Run(&LootpointCapReachedUserMessage::TryShow);
        RunFor(1);
        EXPECT_EQ(Shows("That is all for today"), *c.Time != '\0');
        EXPECT_TRUE(Shows(c.Time));
        if (*c.Time)
            PressBackKey();
        RunFor(1);
    }
}

}
